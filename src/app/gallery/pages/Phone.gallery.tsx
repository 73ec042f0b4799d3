export default function PhonePage() {
  return <h1>Phone</h1>
}
