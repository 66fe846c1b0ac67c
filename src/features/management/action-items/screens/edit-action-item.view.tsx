import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ActionItemForm } from '../form/action-item-form';
import { EditActionItemRoute } from './edit-action-item.route';

export const EditActionItemView = routeView(EditActionItemRoute, ({ modelTask }) => (
  <PageLayout title="Edit Action Item" icon="action-item" width="narrow">
    <Loaded from={modelTask}>{(item) => <ActionItemForm item={item} />}</Loaded>
  </PageLayout>
));
