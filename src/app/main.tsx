import { createRoot } from 'react-dom/client'
import '#kit/theme/theme.css'

createRoot(document.getElementById('root') as HTMLElement).render(<h1>Brevanto</h1>)
