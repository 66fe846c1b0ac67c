import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { MaterialChanges } from '@features/plan-editing/materials/material-changes';
import type { PlanMaterial } from '@features/plan-editing/materials/plan-material';
import type { Plan } from '@features/plans/editor/plan-editor';
import type { ShiftBuilder } from '@features/shifts/editing/shift-builder';
import { addHours } from '@lib/dates/instant';
import { without } from '@lib/lists/membership';
import { compact } from '@lib/values/presence';
import type { MaterialLine } from './material-line';

/** Adds materials and shifts to a saved plan. It remembers what it has saved, so that a second try adds nothing twice. */
export class PlanWriter {
  private savedShiftCount = 0;
  private readonly materialChanges = new MaterialChanges({ keepsTicketMaker: true });

  private readonly firstLines: readonly MaterialLine[];
  private sentLines: readonly MaterialLine[];

  constructor(
    readonly plan: Plan,
    lines: readonly MaterialLine[] = [],
  ) {
    this.firstLines = this.sentLines = lines;
  }

  private get addedMaterials(): PlanMaterial[] {
    const added = this.sentLines.filter((line) => !this.firstLines.includes(line));

    return compact(added.map(({ saved }) => saved));
  }

  *saveMaterials(lines: readonly MaterialLine[]): Flow {
    yield* this.saveEach(lines);
    yield* this.materialChanges.follow(this.plan, this.addedMaterials);
  }

  /**
   * Call when the user gives up. Some materials may have been saved before a refusal, so the plan's sites and segments follow
   * them.
   */
  *leave(): Flow {
    for (const line of this.sentLines) yield* orIfFailed(line.leave(this.plan), undefined);
    yield* this.materialChanges.follow(this.plan, this.addedMaterials);
  }

  /**
   * Materials that were taken off the form are deleted last. If the server refuses a new one, the plan thus keeps them. Only one that
   * was entered anew goes first, because the server may not accept it twice.
   */
  private *saveEach(lines: readonly MaterialLine[]): Flow {
    const removed = this.sentLines.filter((sent) => !lines.includes(sent));
    const enteredAnew = removed.filter(({ saved }) =>
      lines.some(
        (line) =>
          line.materialSiteId === saved?.materialSiteId && line.materialTypeId === saved?.materialTypeId,
      ),
    );
    const others = removed.filter((line) => !enteredAnew.includes(line));

    yield* this.remove(enteredAnew);
    this.sentLines = [...lines, ...others];
    for (const line of lines) {
      if (line.isUnchanged) continue;
      if (line.saved) this.materialChanges.begin(line.saved);
      yield* line.saveTo(this.plan);
    }
    yield* this.remove(others);
  }

  private *remove(lines: readonly MaterialLine[]): Flow {
    for (const line of lines) {
      if (line.saved) {
        this.materialChanges.begin(line.saved);
        yield* line.saved.destroyRecord();
      }
      this.sentLines = without(this.sentLines, line);
    }
  }

  *saveShifts(builder: ShiftBuilder, hours: number): Flow {
    const { plan } = this;

    // The materials may have changed where the plan starts.
    yield* plan.reload({ include: 'start-site,zombie-job' });

    const { zombieJob: job, startSite } = plan;
    const starts = plan.startAt ? builder.buildStartAts(plan.startAt) : [];

    for (const startAt of starts.slice(this.savedShiftCount)) {
      const shift = plan.use(Store).create('job-schedule-shift');
      yield* saveValues(shift, { job, startSite, startAt, endAt: addHours(startAt, hours) });
      this.savedShiftCount += 1;
    }
  }
}
