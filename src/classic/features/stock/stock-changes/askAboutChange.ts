import { confirm } from '#kit/stack/confirm.tsx'

interface Question {
  readonly title: string
  readonly text: string
  /** Approves all the same. */
  readonly all: string
}

/** Asks whoever approves a request that no longer says what it changes. What stands out leaves it waiting. */
export async function askAboutChange({ title, text, all }: Question): Promise<boolean> {
  const isLeft = await confirm({
    title,
    text,
    yes: 'Leave it waiting',
    no: all,
    yesTestId: 'change-leave',
    noTestId: 'change-approve',
  })
  return isLeft === false
}
