import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { addDays, type Day, firstDayOf, isValidIsoDate } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { uniq } from '@lib/lists/uniq';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { DeveloperOptions } from '@records/option-lists/developer-options';
import { fullWidth } from '@session/layout/container';
import { DeveloperRoute } from '@session/perspectives/developer-route';
import { creditLines } from '../spend-report/credit-lines';

const RELOADS = { refreshModel: true, replace: true };

export class SpendReportScreen extends Screen {
  @queryParam(RELOADS) accessor classification: string | null = null;
  @queryParam(RELOADS) accessor startOn: Day | null = null;
  @queryParam(RELOADS) accessor endOn: Day | null = null;

  get classifications() {
    return this.use(DeveloperOptions).classificationsOf(this.enclosing(DeveloperRoute).id);
  }

  /** The developer's first, until one is chosen. */
  get classificationId(): string | undefined {
    return this.classification ?? this.classifications.value?.[0]?.id;
  }

  get presets() {
    const today = this.use(DateTimeFormatter).today();
    const endOfLastMonth = addDays(firstDayOf('month', today), -1);

    return [
      { label: 'Last 30 Days', startOn: addDays(today, -29), endOn: today },
      { label: 'This Month', startOn: firstDayOf('month', today), endOn: today },
      { label: 'Last Month', startOn: firstDayOf('month', endOfLastMonth), endOn: endOfLastMonth },
      { label: 'This Year', startOn: firstDayOf('year', today), endOn: today },
    ] as const;
  }

  get period(): DayRange {
    const { startOn, endOn } = this;

    return startOn && endOn && [startOn, endOn].every(isValidIsoDate) ? { startOn, endOn } : this.presets[0];
  }
}

export class SpendReportRoute extends Route {
  override screen = this.screenState(SpendReportScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* () {
    const developer = yield* this.enclosing(DeveloperRoute).modelTask.wait();
    yield* this.screen.classifications.load();

    const { classificationId, period } = this.screen;
    if (!classificationId) return [];

    const { certifications } = yield* this.use(Store).find(
      'developer-trucker-certification-classification',
      classificationId,
      { reload: true, include: 'certifications.trucker,certifications.multipliers.trailer' },
    );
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
