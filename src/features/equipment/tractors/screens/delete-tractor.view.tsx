import { routeView } from '@core/router/route-view';
import { DeletePage } from '@ui/page/delete-page';
import { DeleteTractorRoute } from './tractor-pages.route';

export const DeleteTractorView = routeView(DeleteTractorRoute, ({ modelTask }) => (
  <DeletePage
    from={modelTask}
    kind="Tractor"
    nameOf={(tractor) => tractor.number}
    cancelTo="~tractors.show"
    doneTo="~tractors"
  />
));
