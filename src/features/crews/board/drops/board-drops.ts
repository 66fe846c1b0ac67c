import { BoardPart } from '@core/views/board-part';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import type { Drop } from '@ui/drag/drop';
import type { CrewBoard } from '../board';
import type { BoardAbsence } from '../loads/board-absences';
import { type BoardRow, isCrewRow } from '../rows/row-rules';

export type Cargo =
  | { kind: 'plan'; plan: CrewPlan; row: Maybe<BoardRow> }
  | { kind: 'absence'; period: BoardAbsence };

export function nameOfCargo(cargo: Cargo): string {
  return cargo.kind === 'plan' ? cargo.plan.label : (cargo.period.description ?? 'Absence');
}

export function isMovable({ status }: { status: Maybe<string> }): boolean {
  return OPEN_STATUSES.has(status);
}

/** Says what a drop would do in each kind of cell. */
export class BoardDrops extends BoardPart<CrewBoard> {
  /** Returns what a drop on this cell can do. Without a row, it changes only the day. */
  onCell(cargo: Cargo, row: Maybe<BoardRow>, day: Day): Drop[] {
    const { objects, absences, screen, isDraftMode } = this.board;
    const date = formatDay(day, 'ddd, MMM D');
    if (screen.context === 'material-site') return [];

    if (cargo.kind === 'absence')
      return [
        { label: `Move to ${date}`, perform: () => absences.moveUnavailabilityTask.start(cargo.period, day) },
      ];

    const { plan } = cargo;
    const object = objects.of(plan);
    if (object.isWorking) return [{ label: `${plan.label} is still being changed` }];

    const joins = isCrewRow(row) && row !== cargo.row ? row.nickname : null;
    const clone: Drop = {
      label: `Clone to ${date}${joins ? `, for ${joins}` : ''}`,
      perform: () => object.copy.duplicatePlanTask.start(day, row, cargo.row),
      shortcut: { icon: 'copy', key: 'c' },
    };

    if (!isMovable(plan))
      return [{ label: joinPresent(['A', plan.status, 'plan can only be cloned']) }, clone];
    if (object.effectiveStartOn === day && !joins) return [{ label: 'Stays here' }, clone];

    const isDraft = isDraftMode && row !== null;
    const move =
      object.effectiveStartOn === day
        ? joinPresent(['Assign to', joins])
        : `Move to ${date}${joins ? `, for ${joins}` : ''}`;
    return [
      {
        label: move,
        perform: () => object.move.moveJobTask.start(day, row, isDraft, cargo.row),
        isDraft,
      },
      clone,
    ];
  }
}
