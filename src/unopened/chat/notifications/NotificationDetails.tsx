/*
 * Fills the sheet of one notification: a head with delete, then either the stock items named in
 * the message or the message itself, then the metadata and a button to the page concerned. The
 * rules for items, routes and labels come from notificationRules, the colours from
 * notificationLook. Both ways out, deleting and following, close the sheet first and then act.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatAge } from '#core/time/elapsed.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { DeleteIcon, ErrorMarkIcon, ForwardIcon, MoneyIcon, SaleIcon, StockIcon, WalletIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { AppNotification } from './AppNotification.ts'
import { TypeAndAge, TypeIcon } from './NotificationMarks.tsx'
import { deleteNotification } from './notificationActions.ts'
import { notificationLook, readable } from './notificationLook.ts'
import { notificationActionLabel, parseStockItems, routeOfNotification, shownDetails } from './notificationRules.ts'
import styles from './notifications.module.css'

/**
 * The first rule that matches wins, so the order counts: "stock_sale" would get the stock icon,
 * not that of a sale. The rules are in small letters, and WayThere lowers the type before it tests
 * them.
 */
const ACTION_ICONS: readonly (readonly [RegExp, typeof StockIcon])[] = [
  [/stock|inventory/, StockIcon],
  [/sale/, SaleIcon],
  [/cash/, WalletIcon],
  [/finance/, MoneyIcon],
]

/** All of one notification, and the way to what it speaks of. */
export function NotificationDetails({ of, close }: { of: AppNotification; close: () => void }) {
  const app = useApp()
  const { id, type, title, message, metadata, createdAt } = of
  const items = parseStockItems(of)
  // A message that ends in "+3 more" gives "+3 more", shown below the items. Without a match the
  // empty list leaves `more` undefined, and the line is left out.
  const [more] = message.match(/\+\d+ more/) ?? []
  // Reckoned by the server's clock at the time of drawing, so a phone set wrongly doesn't distort
  // the age.
  const age = formatAge(createdAt, 'short', { now: app.get(ServerClock).now() })
  // The sheet doesn't wait for the answer: it is closed before the deletion is even asked for.
  const remove = () => {
    close()
    void deleteNotification(app, id)
  }
  return (
    <>
      <SheetHead
        title={
          <>
            <TypeIcon {...of} />
            {title}
          </>
        }
        beside={<IconButton label="Delete" icon={<DeleteIcon />} testId="notification-delete" onTap={remove} />}
      >
        <TypeAndAge type={type} age={age} />
      </SheetHead>
      <div className={styles.details}>
        {items.length > 0 ? (
          <>
            <h3>Items</h3>
            {items.map(({ name, size }, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a message may name one twice
              <Card key={at} pad={10}>
                <Row
                  inCard
                  lead={<IconBox icon={<ErrorMarkIcon />} tone="var(--bad)" fill="var(--bad-fill)" />}
                  title={name}
                  sub={size}
                  side={
                    <Tag
                      label={type.toLowerCase() === 'out_of_stock' ? 'Out of Stock' : 'Low Stock'}
                      ink="var(--red-deep)"
                      fill="var(--red-wash)"
                    />
                  }
                />
              </Card>
            ))}
            {more && <p>{more}</p>}
          </>
        ) : (
          <Card pad={14}>
            <p className={styles.whole} data-testid="notification-message">
              {message}
            </p>
          </Card>
        )}
        {metadata && Object.keys(metadata).length > 0 && (
          <>
            <h3>Details</h3>
            <Card pad={14}>
              {shownDetails(metadata).map(([name, value]) => (
                <KeyValue key={name} label={`${name}:`} value={value} />
              ))}
            </Card>
          </>
        )}
        <WayThere of={of} close={close} />
      </div>
    </>
  )
}

function WayThere({ of, close }: { of: AppNotification; close: () => void }) {
  const app = useApp()
  const route = routeOfNotification(of)
  // No route means no button. The text tells the reader, in Hindi, that there is no separate page
  // and that everything is written above.
  if (!route) {
    return (
      <Card pad={14}>
        <p>Is soochna ka app me alag panna nahi hai — poori baat upar likhi hai.</p>
      </Card>
    )
  }
  const type = of.type.toLowerCase()
  // When no rule matches, the empty list leaves Icon undefined and the default arrow steps in.
  // "theft_alert", for one, gets ForwardIcon.
  const [, Icon = ForwardIcon] = ACTION_ICONS.find(([rule]) => rule.test(type)) ?? []
  const follow = () => {
    close()
    // Goes through the tap handler of the push service with the route as its `action_url`, so this
    // component needs no navigation of its own. While no handler is set, the sheet closes and
    // nothing else happens.
    app.get(FCMService).handlers.tap?.({ action_url: route })
  }
  return (
    <CustomButton
      label={notificationActionLabel(route, of)}
      icon={<Icon />}
      accent={readable(notificationLook(type).colour)}
      testId="notification-follow"
      onTap={follow}
    />
  )
}
