import { cached } from '@core/reactive/cached';
import { BoardPart } from '@core/views/board-part';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { isCalledOff } from '@records/plans/status/is-called-off';
import type { CrewBoard } from '../board';

interface OverRequest {
  key: string;
  name: string;
  missingCount: number;
}

/** Finds the days on which plans need more people or machines of a classification than there are. */
export class RequirementPressure extends BoardPart<CrewBoard> {
  overRequestedOn(day: Day): readonly OverRequest[] {
    if (!this.board.requirements.isShowingOverRequested) return [];

    const byClassification = groupToMap(this.byDay.get(day) ?? [], (each) => each.classificationId ?? '');
    const found = [...byClassification].flatMap(([id, requirements]): OverRequest[] => {
      const missingCount = requirements.length - this.board.rows.availableIn(id, day);

      return missingCount > 0
        ? [{ key: id, name: requirements[0].resourceClassification?.name ?? 'Others', missingCount }]
        : [];
    });

    return sortBy(found, 'name');
  }

  /** Only requirements for people, or only those for machines, as the board shows. The others are not loaded. */
  @cached private get byDay(): ReadonlyMap<Day, readonly AssignableRequirement[]> {
    const { customerIds, screen } = this.board;
    const kind = screen.crewType === 'equipment' ? 'equipment' : 'labor';
    const held: readonly AssignableRequirement[] = this.use(Store).peekAll(
      `crew-assignment-only.${kind}-requirement`,
    );

    return groupToMap(
      held.filter(({ isNew, jobProductionPlan: plan }) => {
        return !isNew && plan && !isCalledOff(plan) && customerIds.includes(plan.customerId ?? '');
      }),
      (each) => each.startOnEffective ?? '',
    );
  }
}
