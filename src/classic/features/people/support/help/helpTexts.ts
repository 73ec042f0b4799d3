import { AssessmentIcon, PeopleIcon, SaleIcon, ShopIcon, StockIcon } from '#kit/icons.ts'

export const HOW_TO = [
  {
    Icon: SaleIcon,
    question: 'How to make a sale?',
    title: 'Making a Sale',
    text: 'To make a sale:\n\n1. Go to Dashboard\n2. Tap "New Sale" quick action\n3. Select products from the list\n4. Adjust quantities as needed\n5. Choose the shop location\n6. Tap "Checkout" to complete',
  },
  {
    Icon: StockIcon,
    question: 'How to add products?',
    title: 'Adding Products',
    text: 'To add a new product:\n\n1. Go to Inventory tab\n2. Navigate to Products section\n3. Tap the + button at the bottom\n4. Fill in product details\n5. Set pricing and stock levels\n6. Tap "Save" to create',
  },
  {
    Icon: ShopIcon,
    question: 'How to manage shops?',
    title: 'Managing Shops',
    text: 'To manage your shops:\n\n1. Go to Settings tab\n2. Tap "Manage Shops"\n3. View all your shop locations\n4. Tap + to add new shop\n5. Fill in shop details and license info\n6. Set shop status (Active/Inactive)',
  },
  {
    Icon: AssessmentIcon,
    question: 'How to view reports?',
    title: 'Viewing Reports',
    text: 'To view reports:\n\n1. Go to Dashboard\n2. Tap "Reports" quick action\n3. Choose report type:\n   • Sales Analytics\n   • Inventory Reports\n   • Finance Reports\n4. Filter by time period\n5. View charts and statistics',
  },
  {
    Icon: PeopleIcon,
    question: 'How to add customers?',
    title: 'Adding Customers',
    text: 'To add a customer:\n\n1. Tap "Customers" from dashboard\n2. Tap the "Add Customer" button\n3. Enter customer details:\n   • Name (required)\n   • Phone (required)\n   • Email (optional)\n   • Address (optional)\n4. Tap "Add" to save',
  },
] as const

export const QUESTIONS = [
  [
    'How do I reset my password?',
    'Go to Settings > Security > Change Password. Enter your current password and set a new one.',
  ],
  [
    'Can I manage multiple shops?',
    'Yes! Brevanto supports multi-shop management. Add and manage all your shop locations from Settings > Manage Shops.',
  ],
  [
    'How do I track inventory?',
    'Navigate to the Inventory tab to view all products, stock levels, categories, and brands. You can adjust stock from the Stock tab.',
  ],
  [
    'How do I export reports?',
    'Currently, reports can be viewed in-app. Export functionality will be available in the next update.',
  ],
  [
    'Is my data secure?',
    'Yes! All your data is encrypted and securely stored. We use industry-standard security practices to protect your information.',
  ],
] as const
