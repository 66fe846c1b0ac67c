import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { sendToAccounting } from './send-to-accounting';

/**
 * Sends the file to accounting. This goes on after the user has left the page, so that they read the result and do not send the
 * file twice.
 */
export function sendProjectActuals(projectActualsExport: RecordOf<'project-actuals-export'>): Run<void> {
  return toTheEnd(projectActualsExport, function* (): Flow {
    const sending = this.use(Store).create('organization-project-actuals-export', { projectActualsExport });

    if (yield* sendToAccounting(sending)) this.isorganizationProjectActualsExportSuccessful = true;
  });
}
