import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { poll } from '@data/polling/poll';
import type { Day } from '@lib/dates/day';
import { loadSummary } from '@records/summaries/load-summary';
import type { SummaryTable } from '@records/summaries/summary-table';

const EVERY_MS = 5 * 60_000;
const BASE_MATERIAL = 'material_type_fully_qualified_name_base';

interface Props {
  date: Day;
  brokerId: string;
}

/** A summary and its day. The page compares the days, so that it never shows the figures of a former day. */
export interface DaySummary {
  date: Day;
  table: SummaryTable;
}

export type DayVolume = ComputedTask<DaySummary>;

/** Adds up the tickets of one day. Whether a ticket is inbound or outbound depends on its material sites. */
export class VolumeScoreboard extends ViewState<Props> {
  readonly byHour = this.volumeBy(['hour']);
  readonly inbound = this.volumeBy(['material_site', 'material_type'], 'inbound');
  readonly outboundByCustomer = this.volumeBy(['customer', BASE_MATERIAL], 'outbound');
  readonly outboundBySite = this.volumeBy(['material_site', 'hour', BASE_MATERIAL], 'outbound');

  override setUp(): void {
    this.pollTask.start();
  }

  private readonly pollTask = task(this, function* (): Flow {
    yield* poll(this, { every: EVERY_MS }, function* () {
      const volumes = [this.byHour, this.inbound, this.outboundByCustomer, this.outboundBySite];

      for (const volume of volumes) volume.retry();
      for (const volume of volumes) yield* settled(volume.wait());
    });
  });

  private volumeBy(groupBy: readonly string[], direction?: 'inbound' | 'outbound'): DayVolume {
    return computedTask(
      this,
      () => this.props.date,
      () => this.fetchVolume(groupBy, direction),
    );
  }

  private *fetchVolume(groupBy: readonly string[], direction?: string): Flow<DaySummary> {
    const { date, brokerId } = this.props;
    const table = yield* loadSummary(this, 'material-transaction-summary', {
      groupBy,
      filters: { broker: brokerId, date_min: date, date_max: date, ...(direction && { direction }) },
    });

    return { date, table };
  }
}
