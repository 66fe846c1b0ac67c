import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';
import { sendToAccounting } from './send-to-accounting';

export function* sendProjectActuals(projectActualsExport: RecordOf<'project-actuals-export'>): Flow {
  const sending = projectActualsExport
    .use(Store)
    .create('organization-project-actuals-export', { projectActualsExport });

  if (yield* sendToAccounting(sending))
    projectActualsExport.isorganizationProjectActualsExportSuccessful = true;
}
