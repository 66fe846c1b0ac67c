import type { Route } from '@core/router/route';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Query } from '../server/query';
import { Store } from '../store/store';
import { type ModelTask, modelTask } from './model-task';

/** Loads the record of a route whose address has its id: `override modelTask = recordTask(this, 'job-site', 'job_site_id')`. */
export function recordTask<Name extends RecordName>(
  route: Owner & Pick<Route, 'param'>,
  type: Name,
  idParam: Parameters<Route['param']>[0],
  query?: Query,
): ModelTask<RecordOf<Name>> {
  return modelTask(route, () =>
    route.use(Store).find(type, route.param(idParam), { ...query, reload: true }),
  );
}
