import type { Row } from '@demo/database/row';
import { roundTo } from '@lib/numbers/arithmetic';
import { METERS_PER_MILE } from '@lib/units/distance';
import { milesBetween } from '@platform/maps/geometry';
import type { MovementSegment } from '@records/plans/movements/job-production-plan-driver-movement';
import { type Leg, legsOf, minutes, roundsOf } from './itinerary';

const ROAD_DETOUR = 1.3;
const GAP_MINUTES = 6;

/** A time during which a phone reported without a break. */
export interface Recording {
  start: number;
  end: number;
  /** The movement during that time. */
  segments: MovementSegment[];
}

/** "2024-05-01 13:05:00" */
export const stamp = (time: number) => new Date(time).toISOString().slice(0, 19).replace('T', ' ');

/**
 * Returns the positions that a shift's phone has reported so far. Every third phone loses its signal for a while during the
 * second load.
 */
export function recordingsOf(shift: Row, rounds = roundsOf(shift)): Recording[] {
  const legs = legsOf(rounds);
  const [first, last] = [legs[0], legs.at(-1)];
  if (!first || !last) return [];

  const end = Math.min(last.end, Date.parse(shift.db.calendar.now));
  const drive = Number(shift.id) % 3 === 0 ? rounds[1]?.loaded[0] : undefined;
  const lostAt = drive && drive.end - drive.start > minutes(GAP_MINUTES + 4) && drive.start + minutes(3);

  const spans = lostAt
    ? [
        { start: first.start, end: Math.min(lostAt, end) },
        { start: lostAt + minutes(GAP_MINUTES), end },
      ]
    : [{ start: first.start, end }];

  return spans
    .filter((span) => span.start < span.end)
    .map((span) => ({ ...span, segments: legs.flatMap((leg) => segmentOf(leg, span)) }));
}

function segmentOf(leg: Leg, span: { start: number; end: number }): MovementSegment | [] {
  const [start, end] = [Math.max(leg.start, span.start), Math.min(leg.end, span.end)];
  if (start >= end) return [];

  const miles = (milesBetween(leg.from, leg.to) * ROAD_DETOUR * (end - start)) / (leg.end - leg.start);
  const { site } = leg;

  return {
    start_at: stamp(start),
    end_at: stamp(end),
    is_driving: leg.isDriving,
    meters_travelled: roundTo(miles * METERS_PER_MILE, 0),
    site_kind: site ? site.schema.name.replace('-', '_') : null,
    site_id: site ? Number(site.id) : null,
    model_name: site?.reference.split('|')[0] ?? null,
  };
}
