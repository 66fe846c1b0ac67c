import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { offerToMoveSegments } from '@features/plan-editing/materials/offer-to-move-segments';
import { originOf } from '@features/plan-editing/materials/plan-material';
import { removeMaterial } from '@features/plan-editing/materials/remove-material';
import type { ShiftBuilder } from '@features/shifts/editing/shift-builder';
import { addHours } from '@lib/dates/instant';
import { without } from '@lib/lists/membership';
import type { MaterialLine } from './material-line';

/** Gives a saved plan its materials and shifts. It remembers what it sent, so that a second try makes no twins. */
export class PlanWriter {
  private savedShiftCount = 0;
  /** The last shift was sent, and is not known to be saved. */
  private isUnsure = false;

  constructor(
    readonly plan: Plan,
    private sentLines: readonly MaterialLine[] = [],
  ) {}

  *saveMaterials(lines: readonly MaterialLine[]): Flow {
    for (const line of this.sentLines.filter((sent) => !lines.includes(sent))) {
      if (line.saved && !(yield* removeMaterial(this.plan, line.saved)))
        throw new ServerError([{ detail: 'A material could not be taken off the plan.' }]);

      this.sentLines = without(this.sentLines, line);
    }

    this.sentLines = lines;
    const former = lines.map(({ saved }) => saved && originOf(saved));
    for (const line of lines) yield* line.saveTo(this.plan);
    // Only then, as two lines may have changed places.
    for (const [index, { saved }] of lines.entries())
      if (saved) yield* offerToMoveSegments(this.plan, former[index], saved);
  }

  *saveShifts(builder: ShiftBuilder, hours: number): Flow {
    const { plan } = this;

    // The materials may have changed where the plan starts.
    yield* plan.reload({ include: 'start-site,zombie-job' });

    if (this.isUnsure) {
      const { length } = yield* plan.reloadRelationship('jobScheduleShifts');
      if (length > this.savedShiftCount) this.savedShiftCount += 1;
    }

    const { zombieJob: job, startSite } = plan;
    const starts = plan.startAt ? builder.buildStartAts(plan.startAt) : [];

    for (const startAt of starts.slice(this.savedShiftCount)) {
      const shift = plan.use(Store).create('job-schedule-shift');

      this.isUnsure = true;
      yield* saveValues(shift, { job, startSite, startAt, endAt: addHours(startAt, hours) });
      this.isUnsure = false;
      this.savedShiftCount += 1;
    }
  }
}
