import { COMPANY_TIME_ZONE } from '@demo/database/calendar';

/** The states in which the demo company works, with their time zones. */
export const STATE_ZONES = {
  IL: COMPANY_TIME_ZONE,
  AZ: 'America/Phoenix',
  CO: 'America/Denver',
  NY: 'America/New_York',
} as const;

export type State = keyof typeof STATE_ZONES;
