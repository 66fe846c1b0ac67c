import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CostCodeForm } from '../cost-code-form';
import { EditCostCodeRoute } from './edit-cost-code.route';

export const EditCostCodeView = routeView(EditCostCodeRoute, ({ modelTask }) => (
  <PageLayout title="Edit Cost Code" icon="cost-code" width="narrow">
    <Loaded from={modelTask}>{(costCode) => <CostCodeForm costCode={costCode} />}</Loaded>
  </PageLayout>
));
