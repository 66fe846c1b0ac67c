import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { tellOfMovedStart } from '@features/plan-editing/locations/change-job-site';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts, SEGMENT_INCLUDE } from '@features/plans/editor/plan-parts';
import { sortBy } from '@lib/lists/sort-by';
import { Confirm } from '@ui/overlays/confirm';
import { RowSelection } from '@ui/selection/row-selection';
import type { Segment } from './segment-form';

/** A plan's saved segments: their order, their removal, and giving several of them one cost code. */
export class SegmentList extends ViewState<PlanEditorProps> {
  @tracked accessor isBulkChanging = false;
  @tracked accessor selectedCostCodeId: string | null = null;

  readonly selection = new RowSelection<Segment>();

  get source() {
    return this.use(PlanParts).segments(this.props.plan.id);
  }

  get segments(): Segment[] {
    return sortBy(this.source.value, (segment) => segment.sequenceIndex ?? Infinity);
  }

  get selectedSegments(): Seen<Segment>[] {
    return this.selection.among(this.segments);
  }

  readonly endBulkChange = (): void => {
    this.selection.clear();
    this.isBulkChanging = false;
  };

  readonly confirmCostCodeChangeTask = task(this, { policy: 'drop' }, function* (): Flow {
    // After a refusal, the chosen cost code stays in the panel for another try.
    if (yield* toTheEnd(this, () => this.changeCostCodes())) this.endBulkChange();
  });

  /** Goes on if the user leaves the page, also with the moves that are queued. */
  readonly moveTask = task({ app: this.app }, { policy: 'enqueue' }, (segment: Segment, steps: number) =>
    this.move(segment, steps),
  );

  readonly deleteTask = task(this, function* (segment: Segment): Flow {
    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Delete this ${segment.isProductive ? 'segment' : 'pause'}?`,
      message: 'Those after it will start earlier.',
      confirmLabel: 'Delete',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    yield* toTheEnd(this, () => this.reorder(() => tryDelete(segment)));
  });

  private move(segment: Segment, steps: number): Flow {
    const sequencePosition = Math.max(0, this.segments.indexOf(segment) + steps);
    return this.reorder(() => saveValues(segment, { sequencePosition }));
  }

  /**
   * Moves or deletes a segment, and then reloads the list, because the server renumbers the others. The plan may then start elsewhere,
   * because it starts where its first segment is loaded.
   */
  private *reorder(save: () => Run<unknown>): Flow {
    const { plan } = this.props;
    const startSite = yield* orIfFailed(plan.load('startSite'), null);

    yield* save();
    yield* this.source.reload();
    yield* tellOfMovedStart(plan, startSite);
  }

  private *changeCostCodes(): Flow<boolean> {
    const shown = asShown(this.selectedSegments, ({ costCodeId }) => costCodeId);
    const segments = yield* recheck(this, shown, {
      noun: 'segment',
      load: (ids) =>
        this.use(QueryAll).byIds('job-production-plan-segment', ids, { include: SEGMENT_INCLUDE }),
      whyNot: ({ costCodeId }, before) => costCodeId !== before && 'charged to another cost code',
    });

    return yield* trySave(segments, { costCodeId: this.selectedCostCodeId }, { include: SEGMENT_INCLUDE });
  }
}
