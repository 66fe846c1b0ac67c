import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { cancelOffer, cancelShift } from '@features/shifts/cancelling/shift-canceller';
import { FlashMessages } from '@platform/flash/flash-messages';

type PlannedShift = RecordOf<'job-schedule-shift'>;

interface Cancellation {
  label: string;
  description: string;
  isOffered: (shift: PlannedShift) => boolean;
  /** Fails if the server refuses. */
  carryOut: (shift: PlannedShift) => Flow;
}

/** The levels at which a shift can be withdrawn, the mildest first. */
export const CANCELLATIONS: readonly Cancellation[] = [
  {
    label: 'The offer to the trucker',
    description: 'The shift stays, and can be offered to another trucker.',
    isOffered: (shift) => shift.offeredBrokerTenderJobScheduleShifts.length > 0,
    *carryOut(shift) {
      const [offer, ...others] = shift.offeredBrokerTenderJobScheduleShifts;

      if (offer && others.length === 0) yield* cancelOffer(offer);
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
    *carryOut({ acceptedBrokerTenderJobScheduleShift: working }) {
      if (working) yield* cancelOffer(working);
    },
  },
  {
    label: "The customer's order",
    description: "The shift stays on the plan. A trucker's offer or accepted shift is cancelled with it.",
    // Only the trucker's shift can have a time card, so that shift is checked too.
    isOffered: (shift) =>
      !!shift.acceptedCustomerTenderJobScheduleShift?.canBeCancelled &&
      shift.acceptedBrokerTenderJobScheduleShift?.canBeCancelled !== false,
    *carryOut({
      acceptedBrokerTenderJobScheduleShift: working,
      acceptedCustomerTenderJobScheduleShift: order,
    }) {
      if (working) yield* cancelOffer(working);
      if (order) yield* cancelOffer(order);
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
