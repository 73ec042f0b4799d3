/**
 * Names the roles in English; the other languages are typed against these keys.
 */
export default {
  staff: 'Staff',
  salesman: 'Salesman',
  executive: 'Executive',
  assistantManager: 'Assistant Manager',
  manager: 'Manager',
  owner: 'Owner',
  admin: 'Admin',
}
