import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { startOfDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { CertificationMetadata } from '@records/certifications/certification-metadata';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { TruckerRoute } from '@session/perspectives/trucker-route';
import { maySetAnyStatus } from '../may-set-any-status';

export class NewCertificationRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();
    yield* this.use(CertificationMetadata).load();

    const { branchTimeZoneId: zone } = this.use(NavHierarchy);

    return this.use(Store).create('certification', {
      certifies: trucker,
      effectiveAt: startOfDay(this.use(DateTimeFormatter).today(zone), zone),
      isSessionUserManagerOfBranch: maySetAnyStatus(this),
    });
  });
}
