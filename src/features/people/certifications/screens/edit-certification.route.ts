import { Route } from '@core/router/route';
import type { RouteMember } from '@core/router/route-member';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { CertificationMetadata } from '@records/certifications/certification-metadata';
import { turnAway } from '@session/guards/deny-admission';
import { NOT_PERMITTED } from '../check-may-edit';
import { maySetAnyStatus } from '../may-set-any-status';
import { CertificationRoute } from './certification.route';

/** Guards the form and the delete screen beneath it. */
export class EditCertificationRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const certification = yield* this.enclosing(CertificationRoute).modelTask.wait();

    // Loads the statuses that the server allows. Without them, nobody could choose one.
    yield* this.use(CertificationMetadata).load();
    certification.isSessionUserManagerOfBranch = maySetAnyStatus(this);

    if (!certification.isStatusIncludedInNewStatuses) yield* refuse(this);
    return certification;
  });
}

function refuse(route: RouteMember): Flow {
  return turnAway(route, {
    message: NOT_PERMITTED,
    fallbackRoute: '~certifications.show',
  });
}
