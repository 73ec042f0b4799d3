/*
 * The entrance to help: it leads to the live session, the tickets, the callback form and a mail to
 * support, and below these it answers common questions on the spot. The entries at the top open
 * other screens of the stack, while the guides and answers come from helpTexts and need no further
 * screen. Apart from whether it is on top, it follows no state of its own.
 */
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import { toolTexts } from '#features/tools/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  CallBackIcon,
  CallIcon,
  ClockIcon,
  ForwardIcon,
  MailIcon,
  OpenIcon,
  SupportAgentIcon,
  TicketIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { liveHelpScreen, requestCallbackScreen, supportTicketsScreen } from '../screens.ts'
import { supportTexts } from '../texts/index.ts'
import styles from './help.module.css'
import { howTo, questions } from './helpTexts.ts'
import { writeMail } from './writeMail.ts'

export default function HelpSupportScreen({ close }: ScreenProps<object>) {
  const t = useTexts(supportTexts)
  const app = useApp()
  // Handed to writeMail together with the app, so that the mail step can take into account whether
  // this page is still the uppermost one.
  const isOnTop = useIsOnTop()
  // The labels of the tools come from their own texts, so a guide names a button in the same words
  // that the user sees on it.
  const tools = useTexts(toolTexts)
  // "as const" makes each row a fixed triple. Without it the icon and the strings would merge into
  // one union type, and Icon could not be used as a component below.
  const contact = [
    [MailIcon, t.email, __SUPPORT_MAIL__],
    [CallIcon, t.phone, t.phoneHow],
    [ClockIcon, t.hours, t.hoursAre],
  ] as const
  // Guides and questions are keyed by their translated words, so two guides with the same title,
  // or two equal questions, would clash in any language. A guide opens its steps through tell; an
  // answer unfolds in a native details element, which keeps track of being open by itself.
  return (
    <Page testId="help" title={t.title} onBack={close}>
      <div className={styles.help}>
        <Tap className={styles.hero} testId="help-live" onTap={() => open(liveHelpScreen)}>
          <SupportAgentIcon width={30} />
          <span>
            <b>{t.liveHelp}</b>
            {t.liveHelpDoes}
          </span>
          <ForwardIcon width={24} />
        </Tap>
        <EntryTile
          Icon={TicketIcon}
          title={t.myTickets}
          sub={t.myTicketsDoes}
          testId="help-tickets"
          onTap={() => open(supportTicketsScreen)}
        />
        <EntryTile
          Icon={CallBackIcon}
          title={t.requestCallback}
          sub={t.callbackDoes}
          testId="help-callback"
          onTap={() => open(requestCallbackScreen)}
        />
        <CustomButton
          kind="outlined"
          icon={<MailIcon />}
          label={t.emailSupport}
          testId="help-mail"
          onTap={() => writeMail(app, isOnTop)}
        />
        <HomeSectionHeader title={t.quickHelp} />
        {howTo(t, tools).map(({ Icon, question, title, text }) => (
          <EntryTile
            key={title}
            Icon={Icon}
            title={question}
            sub=""
            testId="help-how"
            onTap={() => tell(title, text, { button: t.gotIt })}
          />
        ))}
        <HomeSectionHeader title={t.commonQuestions} />
        {questions(t, tools).map(([question, answer]) => (
          <details key={question} className={styles.question}>
            <summary>
              {question}
              <OpenIcon width={22} />
            </summary>
            <p>{answer}</p>
          </details>
        ))}
        <HomeSectionHeader title={t.contact} />
        <Card pad={14}>
          {contact.map(([Icon, label, value]) => (
            <div key={label} className={styles.contact}>
              <Row inCard lead={<Icon width={22} />} title={<small>{label}</small>} sub={<b>{value}</b>} />
            </div>
          ))}
        </Card>
      </div>
    </Page>
  )
}
