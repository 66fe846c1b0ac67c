import { workedMinutes } from '@features/time-cards/day-gaps/overtime';
import { wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { withoutAbandoned } from '@records/incidents/without-abandoned';

interface SummarizedCard {
  startAt: Maybe<Date>;
  /** The full date and time, because night work ends on the next day. */
  endAtDate: Maybe<Date>;
  downMinutes?: Maybe<number>;
}

interface SummarizedShift {
  impliedStartAt: Maybe<Date>;
  jobScheduleShift: Maybe<{ startAt: Maybe<Date>; endAt: Maybe<Date> }>;
  timeCards: readonly SummarizedCard[];
  incidents: readonly { status: Maybe<string>; startAt: Maybe<Date>; endAt: Maybe<Date> }[];
}

type CardOf<Shift extends SummarizedShift> = Shift['timeCards'][number];

/** When a shift was worked, and how that fits the shift before it. The spans are whole minutes. */
export interface ShiftSummary<Shift extends SummarizedShift> {
  shift: Shift;
  startAt: Maybe<Date>;
  endAt?: Maybe<Date>;
  plannedStartAt: Maybe<Date>;
  plannedEndAt: Maybe<Date>;
  timeCard?: CardOf<Shift>;
  /** The minutes that were lost to incidents. */
  incidentDownTime?: number;
  duration?: number;
  /** The minutes between the end of the previous card and the start of this one. */
  shiftSlack?: number;
  /** The minutes that this card and the previous one both count. */
  shiftOverlapMinutes?: number;
}

/** Pass the shifts in the order in which they were worked. If one of them has no card, its neighbours are not compared. */
export function summarize<Shift extends SummarizedShift>(shifts: readonly Shift[]): ShiftSummary<Shift>[] {
  let lastCard: SummarizedCard | undefined;

  return shifts.map((shift) => {
    const [timeCard]: readonly CardOf<Shift>[] = shift.timeCards;
    const planned = {
      shift,
      plannedStartAt: shift.jobScheduleShift?.startAt,
      plannedEndAt: shift.jobScheduleShift?.endAt,
    };
    const cardBefore = lastCard;
    lastCard = timeCard;
    if (!timeCard) return { ...planned, startAt: shift.impliedStartAt };

    const { startAt, endAtDate: endAt } = timeCard;
    const summary = {
      ...planned,
      startAt,
      endAt,
      timeCard,
      // An accident and the wait after it are often two incidents. This counts their common minutes once.
      incidentDownTime: workedMinutes(withoutAbandoned(shift.incidents)),
    };
    if (!startAt || !endAt) return summary;

    const gap =
      cardBefore?.startAt && cardBefore.endAtDate ? wholeMinutesBetween(cardBefore.endAtDate, startAt) : 0;

    return {
      ...summary,
      duration: wholeMinutesBetween(startAt, endAt),
      ...(gap > 0 && { shiftSlack: gap }),
      ...(gap < 0 && { shiftOverlapMinutes: -gap }),
    };
  });
}
