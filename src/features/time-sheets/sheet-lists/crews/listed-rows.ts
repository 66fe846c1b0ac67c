import { tracked } from '@core/reactive/tracked';
import type { Loadable } from '@core/tasks/loadable';
import { ViewState } from '@core/views/view-state';
import { uniq } from '@lib/lists/uniq';
import type { Requirement } from './crew-sheets';

interface Props {
  from: Loadable<readonly Requirement[]>;
  only?: (requirement: Requirement) => boolean;
  isShowingUnassigned: boolean;
}

/**
 * The rows of the people and machines. A refresh adds the rows that match the filters now, for example because a colleague has put
 * somebody on an open position. It removes no row: if a save changed a sheet's status and the row vanished, its open editor would go,
 * too.
 */
export class ListedRows extends ViewState<Props> {
  @tracked private accessor rows: readonly Requirement[] = [];

  override setUp(): void {
    const { props } = this;
    this.watch(
      () => props.isShowingUnassigned,
      () => (this.rows = this.wanted),
    );
    this.watch(
      () => props.from.value && this.wanted,
      (wanted) => (this.rows = wanted ? uniq([...this.rows, ...wanted]) : []),
    );
  }

  /** Leaves out the people and machines that a colleague has taken off their plan since. */
  get present(): readonly Requirement[] {
    return this.rows.filter(({ isDestroyed }) => !isDestroyed);
  }

  private get wanted(): readonly Requirement[] {
    const { from, only, isShowingUnassigned } = this.props;

    return (from.value ?? []).filter(
      (each) => (isShowingUnassigned || each.isAssigned) && (only?.(each) ?? true),
    );
  }
}
