import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { sendToAccounting } from './send-to-accounting';

/** The work goes on when the page has been left: its outcome is told all the same, and nobody sends the file twice. */
export function sendProjectActuals(projectActualsExport: RecordOf<'project-actuals-export'>): Run<void> {
  return toTheEnd(projectActualsExport, function* (): Flow {
    const sending = this.use(Store).create('organization-project-actuals-export', { projectActualsExport });

    if (yield* sendToAccounting(sending)) this.isorganizationProjectActualsExportSuccessful = true;
  });
}
