import { createRoot } from 'react-dom/client'
import '#kit/theme/theme.css'
import { Gallery } from './Gallery.tsx'

createRoot(document.getElementById('root') as HTMLElement).render(<Gallery />)
