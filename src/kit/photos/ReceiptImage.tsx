import type { ReactNode } from 'react'
import { receiptPhotoPath } from '#core/photos/photoUrl.ts'
import { BrokenPictureIcon } from '../icons.ts'
import { AuthNetworkImage, type AuthNetworkImageProps } from './AuthNetworkImage.tsx'
import styles from './thumbs.module.css'

interface ReceiptImageProps extends Pick<AuthNetworkImageProps, 'width' | 'height' | 'fit' | 'decodeWidth'> {
  /** As the record keeps it: an address, a path or the bare key. */
  url: string
  errorPlaceholder?: ReactNode
  loadingPlaceholder?: ReactNode
}

/** The photo of a bank receipt. */
export function ReceiptImage({ url, errorPlaceholder, loadingPlaceholder, ...props }: ReceiptImageProps) {
  const path = receiptPhotoPath(url)
  const error = errorPlaceholder ?? (
    <span className={styles.noReceipt} style={{ width: props.width, height: props.height }}>
      <BrokenPictureIcon width={48} />
    </span>
  )
  return path ? <AuthNetworkImage {...props} url={path} placeholder={loadingPlaceholder} error={error} /> : error
}
