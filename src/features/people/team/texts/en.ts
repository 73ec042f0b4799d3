export default {
  // What a role does
  sendsSheets: 'Sends the sale sheet, works in one shop',
  seesMoney: 'Cash, banks and purchases',
  doesAll: 'Everything the owner can, also the team',
}
