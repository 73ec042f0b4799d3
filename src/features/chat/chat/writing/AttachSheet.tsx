/*
 * Draws a tile for each place an attachment can come from: first the sources in `files`, then
 * those that the parts of the group bring along. A tap passes the source itself to `onPick`, and
 * what happens next is up to the caller.
 */
import { observer } from 'mobx-react-lite'
import { Tap } from '#kit/controls/Tap.tsx'
import { CameraIcon, GalleryIcon, PdfIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GroupSource } from '../OpenGroup.ts'
import styles from './AttachSheet.module.css'
import type { GroupFiles, Source } from './GroupFiles.ts'
import { writingTexts } from './texts/index.ts'

/** Where something comes from. What the group stops taking goes from the open sheet. */
export const AttachSheet = observer(function AttachSheet({
  files,
  onPick,
}: {
  files: GroupFiles
  onPick: (source: Source | GroupSource) => void
}) {
  const { camera, gallery } = useTexts(photoTexts)
  const { file } = useTexts(writingTexts)
  // Being a `Record` over `Source`, this fails to compile when a new source has no icon and label.
  const looks: Readonly<Record<Source, readonly [GroupSource['Icon'], string]>> = {
    camera: [CameraIcon, camera],
    gallery: [GalleryIcon, gallery],
    file: [PdfIcon, file],
  }
  return (
    <div className={styles.tiles}>
      {files.sources.map((source) => {
        const [Icon, label] = looks[source]
        // Asked again at the tap, since the source may have gone after the tile was drawn; the tap
        // then does nothing.
        const pick = () => files.offers(source) && onPick(source)
        return <Tile key={source} id={source} Icon={Icon} label={label} onTap={pick} />
      })}
      {files.group.parts.map(({ name, source }) => {
        // A part may have no source, or give none just now. Either way it gets no tile.
        const other = source?.()
        return other && <Tile key={name} {...other} onTap={() => onPick(other)} />
      })}
    </div>
  )
})

const Tile = ({ id, Icon, label, onTap }: Omit<GroupSource, 'onPick'> & { onTap: () => unknown }) => (
  <Tap testId={`v2-srot-${id}`} onTap={onTap}>
    <span className={styles.icon}>
      <Icon width={25} />
    </span>
    {label}
  </Tap>
)
