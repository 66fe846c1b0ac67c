import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { cancelShift, ShiftCanceller } from '@features/shifts/cancelling/shift-canceller';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';

type PlannedShift = RecordOf<'job-schedule-shift'>;

interface Cancellation {
  label: string;
  description: string;
  isOffered: (shift: PlannedShift) => boolean;
  carryOut: (shift: PlannedShift) => Flow<unknown>;
}

/** Returns whether nothing stands in the way of the next step. */
function* cancel(offer: Maybe<RecordOf<'tender-job-schedule-shift'>>): Flow<boolean> {
  return !offer || (yield* offer.use(ShiftCanceller).cancelOfferTask.perform(offer));
}

/** The levels at which a shift can be withdrawn, the mildest first. */
export const CANCELLATIONS: readonly Cancellation[] = [
  {
    label: 'The offer to the trucker',
    description: 'The shift stays, and can be offered to another trucker.',
    isOffered: (shift) => shift.offeredBrokerTenderJobScheduleShifts.length > 0,
    *carryOut(shift) {
      const offers = shift.offeredBrokerTenderJobScheduleShifts;

      if (offers.length === 1) yield* cancel(offers[0]);
      else
        shift.use(FlashMessages).warning('More than one offered tender job schedule shift.', {
          label: 'No offer was taken back. Cancel each of them on the page of its tender',
        });
    },
  },
  {
    label: "The trucker's accepted shift",
    description: 'The shift stays, and needs another trucker.',
    isOffered: (shift) => !!shift.acceptedBrokerTenderJobScheduleShift?.canBeCancelled,
    carryOut: (shift) => cancel(shift.acceptedBrokerTenderJobScheduleShift),
  },
  {
    label: "The customer's order",
    description: "The trucker's accepted shift goes with it. The shift stays on the plan.",
    // The time card is the trucker's, so the order itself never has one.
    isOffered: (shift) =>
      !!shift.acceptedCustomerTenderJobScheduleShift?.canBeCancelled &&
      shift.acceptedBrokerTenderJobScheduleShift?.canBeCancelled !== false,
    *carryOut(shift) {
      const order = shift.acceptedCustomerTenderJobScheduleShift;

      if (yield* cancel(shift.acceptedBrokerTenderJobScheduleShift)) yield* cancel(order);
    },
  },
  {
    label: 'The whole shift',
    description: 'Its tenders are cancelled. A shift that was never tendered is deleted.',
    isOffered: (shift) =>
      shift.tenderJobScheduleShifts.every((offer) => offer.idsOf('timeCards').length === 0),
    carryOut: cancelShift,
  },
];
