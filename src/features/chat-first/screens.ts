export { routeDoors } from './routeDoors.ts'
