import type { RecordOf } from '@core/store/record-types';
import { ViewState } from '@core/views/view-state';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { Query } from '@data/server/query';
import type { Maybe } from '@lib/values/presence';

type Shift = RecordOf<'tender-job-schedule-shift'>;

interface Props {
  shifts: readonly Shift[];
  /** Limits the work to the shifts of this trucker. */
  truckerId?: Maybe<string>;
  include: Query['include'];
  /** Whether a shift has its details already, such as `(shift) => shift.hasReceived('timeCards')`. */
  hasDetails: (shift: Shift) => boolean;
}

/** Completes the shifts of a list with their details, page by page. If all of them have their details, it loads nothing. */
export class ShiftDetails extends ViewState<Props> {
  readonly load = pagedModelTask(this, 'tender-job-schedule-shift', function () {
    return { filter: { id: this.shifts.map(({ id }) => id).join(',') }, include: this.props.include };
  });

  override setUp(): void {
    if (!this.areAllLoaded) this.load.start();
  }

  get areAllLoaded(): boolean {
    return this.shifts.every(this.props.hasDetails);
  }

  private get shifts(): readonly Shift[] {
    const { shifts, truckerId } = this.props;

    return truckerId ? shifts.filter((shift) => shift.truckerId === truckerId) : shifts;
  }
}
