import type { toolTexts } from '#features/tools/screens.ts'
import { AssessmentIcon, SaleIcon, ShopIcon, StockIcon } from '#kit/icons.ts'
import type { TextsOf } from '#l10n/texts.ts'

/** The list of tools as the reader sees it: help that names another button sends him looking for it. */
type Tools = TextsOf<typeof toolTexts>

const steps = (...all: readonly string[]) => all.map((step, at) => `${at + 1}. ${step}`).join('\n')
const openList = (t: Tools) => `Open the settings, and tap "${t.moreTools}"`
const CHOOSE_SHOP = 'Choose the shop at the top'

export const howTo = (t: Tools) => [
  {
    Icon: SaleIcon,
    question: 'How to make a sale?',
    title: 'Making a Sale',
    text: steps(
      openList(t),
      CHOOSE_SHOP,
      `Tap "${t.sale}"`,
      'Choose the day, and whether you type or take a photo',
      'Tap the kind of liquor, then the size',
      'Enter how many bottles were sold',
      'Check the summary, and submit it',
    ),
  },
  {
    Icon: StockIcon,
    question: 'How to add products?',
    title: 'Adding Products',
    text: steps(
      openList(t),
      CHOOSE_SHOP,
      `Tap "${t.brands}"`,
      'Tap the kind of liquor, then the size',
      'Tick the brands that the shop sells, and enter how many bottles there are',
      'Tap the button below to add them',
    ),
  },
  {
    Icon: ShopIcon,
    question: 'How to manage shops?',
    title: 'Managing Shops',
    text: `${steps(
      openList(t),
      `Tap "${t.shops}"`,
      'Tap the button below to add a shop',
      'Tap the dots beside a shop to change it',
    )}\n\nOnly owners, admins and managers can do this.`,
  },
  {
    Icon: AssessmentIcon,
    question: 'How to view reports?',
    title: 'Viewing Reports',
    text: `${steps(
      openList(t),
      `Go down to "${t.reports}"`,
      `Tap a report, such as "${t.register}"`,
      'Choose the days that you want to see',
    )}\n\nWhich reports there are depends on your role.`,
  },
]

export const questions = (t: Tools) => [
  [
    'How do I reset my password?',
    `Open the settings, tap "${t.moreTools}", then "${t.password}". Enter your current password and a new one.`,
  ],
  [
    'Can I manage multiple shops?',
    `Yes! "${t.moreTools}" in the settings has them all under "${t.shops}". The other tools there work on the shop that is chosen at the top.`,
  ],
  [
    'How do I track inventory?',
    `Open the settings, and tap "${t.moreTools}". "${t.products}" has all bottles of the chosen shop, "${t.value}" says which run low and what they are worth.`,
  ],
  [
    'How do I export reports?',
    `Open the settings, tap "${t.moreTools}", then "${t.register}". It makes a PDF that you can keep or share.`,
  ],
  [
    'Is my data secure?',
    'Yes! All your data is encrypted and securely stored. We use industry-standard security practices to protect your information.',
  ],
]
