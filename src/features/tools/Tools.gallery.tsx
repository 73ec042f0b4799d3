import ToolsScreen from './ToolsScreen.tsx'

/** The list alone: its rows lead somewhere only in the app. */
export default function ToolsGallery() {
  return <ToolsScreen close={() => {}} />
}
