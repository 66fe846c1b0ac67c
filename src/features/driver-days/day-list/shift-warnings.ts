import { formatHoursMinutes } from '@lib/dates/format-duration';
import { startOfMinute, toDate } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

/** Time cards are entered in whole minutes, but a check-in has seconds. */
const minuteOf = (at: string) => startOfMinute(toDate(at));

interface WarnedShift {
  startAt: Maybe<Date>;
  meta: {
    ready_to_work?: unknown;
    last_material_transaction_at?: string | null;
    shift_implied_time_card_start_at?: string | null;
    estimated_down_minutes?: number | null;
  };
}

interface WarnedCard {
  startAt: Maybe<Date>;
  endAtDate: Maybe<Date>;
  downMinutes: Maybe<number>;
}

/**
 * Returns warnings about a time card that does not fit the shift's events, such as a card that starts before the check-in.
 * Returns none until the server's values have arrived.
 */
export function shiftWarnings({ startAt, meta }: WarnedShift, card: Maybe<WarnedCard>, now: Date): string[] {
  if (!('ready_to_work' in meta)) return [];

  const { shift_implied_time_card_start_at: impliedStart, last_material_transaction_at: lastTicket } = meta;
  const downMinutes = Math.round(meta.estimated_down_minutes ?? 0);

  const warnings: [isOn: unknown, text: string][] = [
    [!meta.ready_to_work && startAt && startAt < now, 'No check-in'],
    [card?.startAt && impliedStart && card.startAt < minuteOf(impliedStart), 'Starts before the check-in'],
    [card?.endAtDate && lastTicket && card.endAtDate < minuteOf(lastTicket), 'Ends before the last ticket'],
    [
      card && downMinutes > (card.downMinutes ?? 0),
      `${formatHoursMinutes(downMinutes)} down are not on the card`,
    ],
  ];

  return warnings.filter(([isOn]) => isOn).map(([, text]) => text);
}
