import { PdfIcon } from '../icons.ts'
import { AuthNetworkImage } from './AuthNetworkImage.tsx'
import styles from './thumbs.module.css'

/** The first page of a PDF, as the server has drawn it. It fills its place. */
export const V2PdfThumb = ({ url }: { url: string }) => (
  <AuthNetworkImage
    url={url}
    fit="cover"
    position="top"
    decodeWidth={Math.ceil(300 * devicePixelRatio)}
    placeholder={<span className={styles.page} />}
    error={
      <span className={styles.noPage}>
        <PdfIcon width={34} />
      </span>
    }
  />
)

export { V2PdfThumb as AuthThumb }
