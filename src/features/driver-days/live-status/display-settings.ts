import type { Owner } from '@core/services/owner';
import { useApp } from '@core/services/use-service';
import { LocalSettings } from '@platform/storage/local-settings';

const GROUP = 'driverDayStatusSettings';

/** The parts of the board that each user can hide. Stored is what is hidden, so a new part shows. */
export const PARTS = {
  isHidingStartTime: 'Start Time',
  isHidingShiftCount: 'Shift Count',
  isHidingCheckIn: 'Check In',
  isHidingTrailer: 'Trailer',
  isHidingTractor: 'Tractor',
  isHidingLatency: 'Latency',
  isHidingGroupMap: 'Group Map',
  isHidingMap: 'Map On Single Driver Day',
  isHidingRightPanel: 'Right Panel',
  isMuted: 'Sound of New Comments',
} as const;

export type Part = keyof typeof PARTS;

export const DISPLAY = {
  isHidden: ({ app }: Pick<Owner, 'app'>, part: Part) => app.use(LocalSettings).isOn(GROUP, part),
  toggle: ({ app }: Pick<Owner, 'app'>, part: Part) => app.use(LocalSettings).toggleSetting(GROUP, part),
};

/** For an `observer`. */
export function useHidden(part: Part): boolean {
  return DISPLAY.isHidden({ app: useApp() }, part);
}
