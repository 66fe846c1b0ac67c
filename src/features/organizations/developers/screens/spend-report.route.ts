import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { addDays, type Day, firstDayOf } from '@lib/dates/day';
import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { DeveloperOptions } from '@records/option-lists/developer-options';
import { fullWidth } from '@session/layout/container';
import { DeveloperRoute } from '@session/perspectives/developer-route';
import { reportScreen } from '@ui/reports/report-screen';
import { creditLines } from '../spend-report/credit-lines';

const last30Days = (today: Day) => ({ startOn: addDays(today, -29), endOn: today });

class SpendReportScreen extends reportScreen({
  default: last30Days,
  presets(today) {
    const endOfLastMonth = addDays(firstDayOf('month', today), -1);

    return [
      { label: 'Last 30 Days', ...last30Days(today) },
      { label: 'This Month', startOn: firstDayOf('month', today), endOn: today },
      { label: 'Last Month', startOn: firstDayOf('month', endOfLastMonth), endOn: endOfLastMonth },
      { label: 'This Year', startOn: firstDayOf('year', today), endOn: today },
    ];
  },
}) {
  /** The ids of the chosen classifications, separated by commas. */
  @queryParam({ refreshModel: true, replace: true }) accessor classification: string | null = null;

  get classifications() {
    return this.use(DeveloperOptions).classificationsOf(this.enclosing(DeveloperRoute).id);
  }

  /**
   * The chosen classifications, or the developer's first. They are sorted, because a trucker with several is credited by the
   * first one. Otherwise, the order of the clicks would change the sum.
   */
  get classificationIds(): string[] {
    return splitCommaList(this.classification ?? this.classifications.value?.[0]?.id).toSorted();
  }
}

export class SpendReportRoute extends Route {
  override screen = this.screenState(SpendReportScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* () {
    const developer = yield* this.enclosing(DeveloperRoute).modelTask.wait();
    yield* this.screen.classifications.load();

    const { classificationIds, period } = this.screen;

    const classifications = yield* all(
      classificationIds.map((id) =>
        this.use(Store).find('developer-trucker-certification-classification', id, {
          reload: true,
          include: 'certifications.trucker,certifications.multipliers.trailer',
        }),
      ),
    );
    const certifications = classifications.flatMap((classification) => classification.certifications);
    if (certifications.length === 0) return [];

    const timeCards = yield* this.use(QueryAll).perform(
      'developer-trucker-certification-classifications.spend-report.time-card',
      {
        include: 'trucker,trailer,tractor,job-schedule-shift,job-production-plan',
        filter: {
          developer: developer.id,
          trucker: uniq(certifications.map(({ truckerId }) => truckerId)).join(','),
          status: 'approved',
          'shift-date-min': period.startOn,
          'shift-date-max': period.endOn,
        },
      },
    );

    return creditLines(timeCards, certifications);
  });
}
