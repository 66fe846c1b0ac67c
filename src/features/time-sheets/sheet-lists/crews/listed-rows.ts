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
 * The people and machines that are listed. A refresh adds those whom colleagues have planned since, but removes nobody whom a
 * filter would now leave out. If a save changed a sheet's status and the row vanished, its open editor would go, too.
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
      () => props.from.value,
      (loaded) => (this.rows = loaded ? uniq([...this.rows, ...this.wanted]) : []),
    );
  }

  /** Leaves out whom a colleague has taken off the plan since. */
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
