import { DismissibleTip } from '@spare/alerts/dismissible-tip';
import { ServerErrors } from '../errors/server-errors';
import { Specimen } from '../gallery/specimen';
import { List } from '../lists/list';
import { ListItem } from '../lists/list-item';
import { AlertBox } from './alert-box';
import { AlertCard } from './alert-card';
import { AlertCards } from './alert-cards';

const NAMES = {
  late: { shortName: 'l', fullName: 'Late check-ins' },
  unassigned: { shortName: 'u', fullName: 'Shifts without a driver' },
};

export function AlertsGallery() {
  return (
    <>
      <Specimen title="Boxes" layout="bare">
        <AlertBox>Two shifts start before the plant opens.</AlertBox>
        <AlertBox tone="blue" size="lg">
          This branch has no plant yet.
        </AlertBox>
        <AlertBox tone="green" title="Invoices sent">
          All 18 invoices of this batch were accepted.
        </AlertBox>
        <DismissibleTip tip="Dragging">Drag a plan to another day to move it.</DismissibleTip>
        <ServerErrors
          heading="The plan could not be saved"
          errors={[{ detail: 'Start is in the past' }, { detail: 'job-number - is taken' }]}
        />
        <ServerErrors errors={[{ status: '403', detail: 'Only planners approve plans' }]} />
        <ServerErrors errors={[{ status: '503', detail: 'The request took too long.' }]} onRetry={() => {}} />
      </Specimen>

      <Specimen title="Alert cards" layout="bare">
        <AlertCards namesHash={NAMES} openAlerts="l" onRefresh={() => {}}>
          <AlertCard name="late" count={2} unfilteredCount={5} settings="Only my business units">
            <List>
              <ListItem title="Marcus Oyelaran" aside="12 min" />
              <ListItem title="Priya Raman" aside="4 min" />
            </List>
          </AlertCard>
          <AlertCard name="unassigned" isLoading>
            {null}
          </AlertCard>
        </AlertCards>
      </Specimen>
    </>
  );
}
