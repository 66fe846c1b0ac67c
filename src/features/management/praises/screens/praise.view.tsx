import { routeView } from '@core/router/route-view';
import { listOrHome } from '@session/guards/list-or-home';
import { PraisePage } from '../praise-page';
import { PraiseRoute } from './praises.route';

export const PraiseView = routeView(PraiseRoute, ({ route, modelTask }) => (
  <PraisePage from={modelTask} onLeave={() => route.replaceWith(listOrHome(route, '~public-praises'))} />
));
