/**
 * Holds size words under the very spelling that `rangeName` cuts out of a label.
 */
export default {
  Nip: 'Nip',
  Quarter: 'Quarter',
  Half: 'Half',
  Full: 'Full',
  Large: 'Large',
  // `rangeName` passes the size with its unit: "330ml" gives "330ml & Below".
  andBelow: (size: string) => `${size} & Below`,
  bulk: 'Keg/Bulk',
}
