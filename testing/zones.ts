import type { Zone } from '@lib/dates/zone';

// The zones of the tests' places. In the client, a zone always comes from a record.
export const CHICAGO = 'America/Chicago' as Zone;
export const DENVER = 'America/Denver' as Zone;
export const NEW_YORK = 'America/New_York' as Zone;
export const LOS_ANGELES = 'America/Los_Angeles' as Zone;
export const AUCKLAND = 'Pacific/Auckland' as Zone;
export const TOKYO = 'Asia/Tokyo' as Zone;
