import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { LocalSettings } from '@platform/storage/local-settings';

const GROUP = 'driverDayStatusSettings';

/** The parts of the board that each user can hide. The setting lists the hidden parts, so a new part shows at first. */
const PARTS = {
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

type Part = keyof typeof PARTS;

export class DisplaySettings extends Service {
  private readonly settings = this.use(LocalSettings);

  readonly parts = Object.entries(PARTS).map(([part, label]) => ({ part: part as Part, label }));

  isHidden(part: Part): boolean {
    return this.settings.isOn(GROUP, part);
  }

  toggle(part: Part): void {
    this.settings.toggleSetting(GROUP, part);
  }
}

/** Whether the user hides this part. Call this in an `observer`. */
export function useHidden(part: Part): boolean {
  return useService(DisplaySettings).isHidden(part);
}
