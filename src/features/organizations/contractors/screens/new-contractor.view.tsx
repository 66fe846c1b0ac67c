import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ContractorForm } from '../contractor-form';
import { NewContractorRoute } from './new-contractor.route';

export const NewContractorView = routeView(NewContractorRoute, ({ modelTask }) => (
  <PageLayout title="New Contractor" icon="contractor" width="narrow">
    <Loaded from={modelTask}>{(contractor) => <ContractorForm contractor={contractor} />}</Loaded>
  </PageLayout>
));
