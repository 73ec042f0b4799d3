/*
 * Lists the logged calls to the server and unfolds one at a tap. `LogReader` gives the list first;
 * the headers and bodies of a call are fetched only when its row is opened. Only the rows near the
 * visible part are in the page, so a long log stays quick to scroll.
 */
import { useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { fillOf, smallInkOf } from '#classic/kit/theme/tones.ts'
import { Load } from '#core/async/Load.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { EthernetIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useApp } from '#l10n/useApp.ts'
import { type CallDetails, type LoggedCall, LogReader } from './LogReader.ts'
import styles from './logs.module.css'
import { logTime } from './logTime.ts'

/**
 * An estimate for rows not yet measured; an unfolded row is higher and is measured when drawn.
 */
const ROW_PX = 90

const METHODS: Readonly<Record<string, string>> = {
  GET: 'var(--green)',
  POST: 'var(--blue)',
  PUT: 'var(--orange)',
  PATCH: 'var(--amber-live)',
  DELETE: 'var(--red)',
}

/**
 * null is a call without an answer and has to be asked for first: in a comparison it counts as 0
 * and would turn green. 503 is red, 404 orange, 302 green.
 */
const statusTone = (status: number | null) =>
  status === null || status >= 500 ? 'var(--red)' : status >= 400 ? 'var(--orange)' : 'var(--green)'

/** The path, and whether there was a query. */
function shortUrl(address: string): string {
  const [path = '', ...query] = address.replace(/^\w+:\/\/[^/]+/, '').split('?')
  return query.length > 0 ? `${path}?...` : path
}

/** What the app has asked the server. `version` changes when all is to be read anew. */
export function CallsTab({ version }: { version: number }) {
  // The element that scrolls; the virtualizer reads from it which rows are in view.
  const place = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same question has another answer by then
  const calls = useLoad((app) => new Load(app, () => app.get(LogReader).calls()), [version])
  return (
    <div ref={place} className={styles.list} data-testid="calls">
      <LoadView
        of={calls}
        failed="The logs could not be read"
        empty={
          <StateView
            icon={<EthernetIcon width={48} />}
            title="No network requests"
            text="API calls will be logged here"
          />
        }
      >
        {(all) => (
          <Virtualizer scrollRef={place} itemSize={ROW_PX} item={TappableRow} data={all}>
            {(call) => <Call key={call.id} call={call} />}
          </Virtualizer>
        )}
      </LoadView>
    </div>
  )
}

/**
 * The order on the screen. `as const` keeps the keys literal, so `details[key]` is checked against
 * `CallDetails`.
 */
const SECTIONS = [
  ['Request Headers', 'request_headers'],
  ['Request Body', 'request_body'],
  ['Response Headers', 'response_headers'],
  ['Response Body', 'response_body'],
  ['Error', 'error_message'],
] as const

function Call({ call }: { call: LoggedCall }) {
  const reader = useApp().get(LogReader)
  const [details, setDetails] = useState<CallDetails>()
  const { id, method, url, status_code: status, duration_ms, timestamp } = call
  // Closing drops the details, so each opening reads them again.
  const toggle = async () => setDetails(details ? undefined : await reader.call(id))
  // The table has capitals only, hence the conversion. A method without an entry, such as HEAD,
  // gets the soft ink.
  const tone = METHODS[method.toUpperCase()] ?? 'var(--ink-soft)'
  const ofStatus = statusTone(status)
  return (
    <div className={styles.call}>
      <Tap aria-expanded={details !== undefined} testId="call" onTap={toggle}>
        <span className={styles.top}>
          <Tag label={method} ink={smallInkOf(tone)} fill={fillOf(tone)} />
          <Tag label={status === null ? 'Failed' : String(status)} ink={smallInkOf(ofStatus)} fill={fillOf(ofStatus)} />
          {duration_ms !== null && <span>{`${duration_ms}ms`}</span>}
          <time>{logTime(timestamp)}</time>
        </span>
        <b>{shortUrl(url)}</b>
      </Tap>
      {details && (
        <dl>
          <dt>URL</dt>
          <dd>{url}</dd>
          {SECTIONS.map(
            ([label, key]) =>
              details[key] && (
                <div key={key} data-bad={key === 'error_message' || undefined}>
                  <dt>{label}</dt>
                  <dd>{details[key]}</dd>
                </div>
              ),
          )}
        </dl>
      )}
    </div>
  )
}
