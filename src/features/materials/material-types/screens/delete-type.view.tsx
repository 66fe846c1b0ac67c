import { routeView } from '@core/router/route-view';
import { DeletePage } from '@ui/page/delete-page';
import { DeleteTypeRoute } from './delete-type.route';

export const DeleteTypeView = routeView(DeleteTypeRoute, ({ modelTask }) => (
  <DeletePage
    from={modelTask}
    kind="Material Type"
    nameOf={(type) => type.displayName || type.name}
    cancelTo="~material-types.show"
    doneTo="~material-types"
  />
));
