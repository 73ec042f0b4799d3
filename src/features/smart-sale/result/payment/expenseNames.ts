/** What shops mostly pay out of the till. */
export const EXPENSE_NAMES = [
  'Godam Charges',
  'Transport',
  'License Fee',
  'Staff Salary',
  'Shop Rent',
  'Utilities',
  'Breakage/Leakage',
  'Cooler Rent',
  'Loading/Unloading',
  'Muneem/Accountant',
  'Electricity',
  'Cleaning/Safai',
  'Local/Police',
  'Miscellaneous',
]
