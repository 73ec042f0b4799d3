/*
 * Puts the request form on a page of its own, which closes with true once a request is sent.
 */
import { Page } from '#classic/kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { RequestCashForm } from './RequestCashForm.tsx'

export default function RequestCashScreen({ close }: ScreenProps<object, true>) {
  return (
    <Page pad="16px" title="Request Cash" onBack={close}>
      <RequestCashForm onSent={() => close(true)} />
    </Page>
  )
}
