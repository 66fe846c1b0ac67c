import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ActionItemForm } from '../form/action-item-form';
import { NewActionItemRoute } from './new-action-item.route';

export const NewActionItemView = routeView(NewActionItemRoute, ({ modelTask }) => (
  <PageLayout title="New Action Item" icon="action-item" width="narrow">
    <Loaded from={modelTask}>{(item) => <ActionItemForm item={item} />}</Loaded>
  </PageLayout>
));
