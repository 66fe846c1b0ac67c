import type { RecordOf } from '@core/store/record-types';
import type { DriverDayScreen } from './screens/driver-day.route';

export interface DayViewProps {
  driverDay: RecordOf<'trucker-shift-set'>;
  screen: DriverDayScreen;
  /** Loads the day again. The old values show meanwhile. */
  reload: () => void;
}
