import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import { toolTexts } from '#features/tools/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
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
import { Page } from '#kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { liveHelpScreen, requestCallbackScreen, supportTicketsScreen } from '../screens.ts'
import styles from './help.module.css'
import { howTo, questions } from './helpTexts.ts'
import { writeMail } from './writeMail.ts'

const CONTACT = [
  [MailIcon, 'Email', __SUPPORT_MAIL__],
  [CallIcon, 'Phone', 'Use "Request a callback" and we\'ll ring you'],
  [ClockIcon, 'Support Hours', 'Mon-Sat, 9 AM - 6 PM IST'],
] as const

export default function HelpSupportScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const isOnTop = useIsOnTop()
  const tools = useTexts(toolTexts)
  return (
    <Page look="older" testId="help" top={<CustomAppBar title="Help & Support" onBack={() => close()} />}>
      <div className={styles.help}>
        <Tap className={styles.hero} testId="help-live" onTap={() => open(liveHelpScreen)}>
          <SupportAgentIcon width={30} height={30} aria-hidden="true" />
          <span>
            <b>Get Live Help</b>
            Share your screen and let an agent guide you — live chat included
          </span>
          <ForwardIcon width={24} height={24} aria-hidden="true" />
        </Tap>
        <EntryTile
          Icon={TicketIcon}
          title="My Support Tickets"
          sub="Ask a question and chat with the support team"
          testId="help-tickets"
          onTap={() => open(supportTicketsScreen)}
        />
        <EntryTile
          Icon={CallBackIcon}
          title="Request a callback"
          sub="Prefer a call? We'll ring you back"
          testId="help-callback"
          onTap={() => open(requestCallbackScreen)}
        />
        <Button
          look="older"
          kind="outlined"
          icon={<MailIcon />}
          label="Email support"
          testId="help-mail"
          onTap={() => writeMail(app, isOnTop)}
        />
        <HomeSectionHeader title="Quick Help" />
        {howTo(tools).map(({ Icon, question, title, text }) => (
          <EntryTile
            key={title}
            Icon={Icon}
            title={question}
            sub=""
            testId="help-how"
            onTap={() => tell(title, text, { button: 'Got it' })}
          />
        ))}
        <HomeSectionHeader title="Frequently Asked Questions" />
        {questions(tools).map(([question, answer]) => (
          <details key={question} className={styles.question}>
            <summary>
              {question}
              <OpenIcon width={22} height={22} aria-hidden="true" />
            </summary>
            <p>{answer}</p>
          </details>
        ))}
        <HomeSectionHeader title="Contact Information" />
        <Card pad={14}>
          {CONTACT.map(([Icon, label, value]) => (
            <div key={label} className={styles.contact}>
              <Row
                inCard
                lead={<Icon width={22} height={22} aria-hidden="true" />}
                title={<small>{label}</small>}
                sub={<b>{value}</b>}
              />
            </div>
          ))}
        </Card>
      </div>
    </Page>
  )
}
