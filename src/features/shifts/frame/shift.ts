import type { RecordOf } from '@core/store/record-types';
import type { Placed } from '@records/zones/zone-of';

/** A shift as one tender offers it. Its `brokerShift` is the working shift, which has the driver and the tickets. */
export type Shift = RecordOf<'tender-job-schedule-shift'>;

export interface ShiftProps {
  shift: Shift;
}

/** The fields that both the full record of a shift and its light copies have. */
export type TimedShift = Pick<Shift, 'id' | 'startAt'> & Placed;
