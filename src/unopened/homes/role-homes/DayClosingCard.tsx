export { ClosingCard as default } from './salesman/cards/ClosingCard.tsx'
