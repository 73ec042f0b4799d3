/**
 * English wording for the expense heads and for writing, changing and deleting an expense; the
 * other languages are checked against its keys and functions.
 */
export default {
  // Heads
  repairs: 'Repairs',
  transport: 'Transport',
  teaAndSnacks: 'Tea and snacks',
  wages: 'Wages',
  electricity: 'Electricity',
  rent: 'Rent',
  other: 'Other',

  // Writing an expense
  writeExpense: 'Write an expense',
  // `amount` is text and is inserted as it comes, so the caller formats it first.
  writeAmount: (amount: string) => `Write an expense of ${amount}`,
  paidFromCash: 'Paid from cash',
  whichShops: "Which shop's",
  chooseShop: 'Choose a shop',
  spentOn: 'Spent on',
  chooseWhatFor: 'Choose what it was spent on',
  writeWhatFor: 'Write what the expense was for',
  paidBy: 'Paid by',
  note: 'Note (optional)',
  headNotCreated: 'This head could not be created. Ask the owner or manager.',
  written: (amount: string) => `${amount} expense written`,
  notWritten: 'Expense not written. Try again in a little while.',
  // Takes the amount from before the change, not the new one.
  changed: (amount: string) => `Expense changed, old ${amount} returned`,
  deleted: (amount: string) => `Expense deleted, ${amount} returned`,
}
