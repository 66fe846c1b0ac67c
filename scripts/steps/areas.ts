/**
 * The folders of `src/features`, in order: an area imports only from those before it.
 * ARCHITECTURE.md says what each one holds.
 */
export const AREAS = [
  'shell',
  'record-controls',
  'plans',
  'organizations',
  'people',
  'shifts',
  'plan-editing',
  'management',
  'driver-movement',
  'tickets',
  'time-sheets',
  'time-cards',
  'billing',
  'invoicing',
  'materials',
  'plants',
  'monitoring',
  'lineups',
  'crews',
  'equipment',
  'projects',
  'driver-days',
  'communications',
  'incident-pages',
  'shift-pages',
  'plan-pages',
  'reports',
  'home',
];
