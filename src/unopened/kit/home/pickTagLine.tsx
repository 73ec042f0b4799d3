/*
 * Opens a sheet of greetings and hands the chosen one to TagLineProvider, which changes its own
 * line first, then the session, then tells the server. The promise ends with the sheet and doesn't
 * wait for that saving.
 */
import type { CSSProperties } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { sendGreetings } from '#unopened/chat/offline-queue/sendGreetings.ts'
import { TagLineProvider } from './TagLineProvider.ts'
import styles from './tagLines.module.css'
import { TagLineConstants } from './tagLines.ts'

interface Words {
  title: string
  /** Below the title. */
  text?: string
}

/** Which greeting one goes by. It counts from the tap on, whether or not the server can be reached. */
export async function pickTagLine(app: App, { title, text }: Words): Promise<void> {
  sendGreetings(app)
  const lines = app.get(TagLineProvider)
  // infoFor returns the very object from options, so === below is enough to find the row to mark.
  // For a line that isn't in the list, that is the first row.
  const current = TagLineConstants.infoFor(lines.tagLine)
  const chosen = await showSheet<string>(
    (close) => (
      <>
        <SheetHead title={title}>{text && <p className={shared.soft14}>{text}</p>}</SheetHead>
        <div className={shared.stack8}>
          {TagLineConstants.options.map((option, at) => (
            <Tap
              key={option.text}
              className={styles.option}
              style={{ '--tone': option.color, '--fill': option.backgroundColor } as CSSProperties}
              aria-pressed={option === current}
              testId={`tagline-${at}`}
              onTap={() => close(option.text)}
            >
              <i aria-hidden="true">{option.emoji}</i>
              <span>{option.text}</span>
              {option === current && <CheckIcon width={22} />}
            </Tap>
          ))}
        </div>
      </>
    ),
    { heights: [0.7, 0.9], testId: 'taglines' },
  )
  // A sheet closed without a choice leaves the line as it was. The saving isn't awaited, so a slow
  // server doesn't hold up the caller.
  if (chosen) void lines.setTagLine(chosen)
}
