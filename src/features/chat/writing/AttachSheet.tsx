/*
 * Draws one tile for each source that the group's files offer at the moment, and hands the tapped
 * one to onPick. The list is read while rendering inside an observer, so the tiles can follow it
 * while the sheet is open.
 */
import { observer } from 'mobx-react-lite'
import type { FunctionComponent, SVGProps } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { CalculatorIcon, CameraIcon, GalleryIcon, PdfIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './AttachSheet.module.css'
import type { GroupFiles, Source } from './GroupFiles.ts'
import { writingTexts } from './texts/index.ts'

/** Where something comes from. What the group stops taking goes from the open sheet. */
export const AttachSheet = observer(function AttachSheet({
  files,
  onPick,
}: {
  files: GroupFiles
  onPick: (source: Source) => void
}) {
  const { camera, gallery } = useTexts(photoTexts)
  const { file } = useTexts(writingTexts)
  const { configText } = useApp().get(Bhasha)
  // Being a Record over Source, this makes the compiler ask for an icon and a label as soon as a
  // source is added.
  const looks: Readonly<Record<Source, readonly [FunctionComponent<SVGProps<SVGSVGElement>>, string]>> = {
    camera: [CameraIcon, camera],
    gallery: [GalleryIcon, gallery],
    file: [PdfIcon, file],
    cash_count: [CalculatorIcon, configText('count.title')],
  }
  return (
    <div className={styles.tiles}>
      {files.sources.map((source) => {
        const [Icon, label] = looks[source]
        // The source is asked for again at the tap: it may have gone since the tile was drawn, and
        // then nothing is picked.
        return (
          <Tap key={source} testId={`v2-srot-${source}`} onTap={() => files.offers(source) && onPick(source)}>
            <span className={styles.icon}>
              <Icon width={25} height={25} aria-hidden="true" />
            </span>
            {label}
          </Tap>
        )
      })}
    </div>
  )
})
