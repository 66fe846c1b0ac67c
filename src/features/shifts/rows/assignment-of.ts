import type { RecordOf } from '@core/store/record-types';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { formerOffer, standingOffer } from '@records/shifts/offer-to-trucker';

type Named = Maybe<{ name: Maybe<string> }>;
type Company = Maybe<{ id: string; companyName: Maybe<string> }>;

/** The fields that name the trucker and the driver of a planned shift, in the record and its light copies. */
export interface AssignedShift extends Pick<RecordOf<'job-schedule-shift'>, 'meta'> {
  lineupJobScheduleShift: Maybe<{ trucker: Company; driver: Named }>;
  tenderJobScheduleShifts: readonly {
    cancelledAt: Maybe<Date>;
    brokerTender: Maybe<{ status: Maybe<string>; createdAt: Maybe<Date>; seller: Company }>;
  }[];
}

/**
 * Returns the trucker to whom the shift's status belongs, and the driver: "Acme Hauling · Dale Ruiz". A trucker who was lined up later
 * follows: "lined up for Bolt Trucking".
 */
export function assignmentOf({
  meta: { accepted_shift_assignment: accepted },
  lineupJobScheduleShift: linedUp,
  tenderJobScheduleShifts: offers,
}: AssignedShift): string {
  const asked = (standingOffer(offers) ?? formerOffer(offers))?.seller;
  const isLaterChoice = !!asked && !!linedUp?.trucker && linedUp.trucker.id !== asked.id;
  const linedUpDriver = isLaterChoice ? null : linedUp?.driver?.name;

  return (
    joinPresent(
      [
        accepted?.trucker_company_name ?? asked?.companyName ?? linedUp?.trucker?.companyName,
        accepted?.trucker_company_name ? accepted.driver_name : linedUpDriver,
        isLaterChoice && `lined up for ${linedUp.trucker?.companyName ?? 'another'}`,
      ],
      ' · ',
    ) || 'No trucker yet'
  );
}

/** Names the truckers and drivers of these shifts, for a question: "Acme Hauling · Dale Ruiz, No trucker yet." */
export function assignmentsOf(shifts: readonly AssignedShift[]): string {
  return `${uniq(shifts.map(assignmentOf)).join(', ')}.`;
}
