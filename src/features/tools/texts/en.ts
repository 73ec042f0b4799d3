/**
 * Holds the English texts of the tools area, and its shape is the type that toolTexts gives to the
 * code. Each tool has a title under its id and a second line under the id with "Does"; ToolRow
 * builds both keys from the id, so a new tool needs both. An entry ending in "Words" is optional,
 * is never shown, and holds further search words separated by spaces. Thus "lorry" finds the goods
 * received through receivedWords. These texts also serve users of other languages, because the
 * search looks in English too. Suppliers has no title here, since the screen takes it from the
 * common texts.
 */
export default {
  moreTools: 'More tools',
  findTool: 'Find a tool',
  shopExplained: 'The tools below work on this shop',

  // Headings
  saleAndPurchase: 'Sale and purchase',
  stock: 'Stock',
  reports: 'Reports',
  control: 'Control',
  teamAndShops: 'Team and shops',
  accountAndHelp: 'Account and help',

  // Sale and purchase
  sale: 'Enter a sale',
  saleDoes: 'Type it in, or photograph the sheet',
  photos: 'Sale from photos',
  photosDoes: 'Photograph the sheet: it is read at once',
  bill: "Type a supplier's bill",
  billDoes: 'Line by line, until the total matches',
  received: 'Goods received',
  receivedDoes: 'Count the bottles, or photograph the bill',
  purchases: 'Purchases to approve',
  purchasesDoes: 'Only then are the bottles in stock',
  bought: 'Past purchases',
  boughtDoes: 'What came, from whom, for how much',

  // Stock
  products: 'Products and prices',
  productsDoes: 'Change prices or counts, write off broken bottles',
  brands: 'Brands for this shop',
  brandsDoes: 'Add brands that the shop now sells',
  names: 'Short names in the register',
  namesDoes: 'Which brand is meant by “RS” or “BP”',
  transfers: 'Transfers between shops',
  transfersDoes: 'Bottles for another shop',
  corrections: 'Stock corrections to approve',
  correctionsDoes: 'Staff counted more or fewer bottles',
  prices: 'New prices to approve',
  pricesDoes: 'Staff ask to change an MRP',
  value: 'Value of the stock',
  valueDoes: 'What the bottles on the shelf are worth',

  // Reports
  report: 'Sales report',
  reportDoes: 'All shops, in a week or a month',
  sheets: 'Sale sheets and calendar',
  sheetsDoes: "Look up any day's sheets",
  register: 'Daily register',
  registerDoes: 'Opening to closing, also as a PDF',
  month: 'Monthly register',
  monthDoes: 'The whole month, day by day',
  finance: 'Finance overview',
  financeDoes: 'All shops: sales, cash, stock and expenses',

  // Control
  excise: 'Excise',
  exciseDoes: 'Licences, daily reports, bottle codes',
  audit: 'Audit of cash and bottles',
  auditDoes: 'Count, and compare with the books',
  warnings: 'Warning signs',
  warningsDoes: 'Where cash, stock or sales look odd, in all shops',
  inspector: 'Papers for the inspector',
  inspectorDoes: 'The papers of the chosen days in one file',

  // Team and shops
  shops: 'Shops',
  shopsDoes: 'Name, address and licence',
  staff: 'Staff and their cash balance',
  staffDoes: 'Change details and roles, set a balance',
  tips: 'Tips',
  tipsDoes: 'Collect tips and share them out',
  expenses: 'Kinds of expense',
  expensesDoes: 'What an expense can be written under',

  // Account and help
  password: 'Password',
  passwordDoes: 'Change your password',
  phones: 'My phones',
  phonesDoes: 'Where you are logged in',
  help: 'Help',
  helpDoes: 'Show us your screen, write, or get a call',

  // What isn't in the list, and is looked for here
  elsewhere: 'Elsewhere in the app',
  accounts: 'Accounts',
  accountsDoes: 'Cash, bank deposits and expenses',
  suppliersDoes: 'What you owe, and paying it',

  // What people call these things, only for the search
  saleWords: 'sell sold',
  photosWords: 'credit UPI card',
  billWords: 'invoice delivery depot godown',
  receivedWords: 'delivery purchase depot godown lorry',
  boughtWords: 'delivery return sent back',
  productsWords: 'rate broken breakage damaged return missing wrong count',
  sheetsWords: 'wrong mistake correct edit change yesterday old sale',
  accountsWords: 'deposit handover spent',
  suppliersWords: 'credit due vendor depot godown',
}
