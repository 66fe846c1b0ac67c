import { routeView } from '@core/router/route-view';
import { PraisePage } from '../praise-page';
import { PraiseLinkRoute } from './praises.route';

export const PraiseLinkView = routeView(PraiseLinkRoute, ({ route, modelTask }) => (
  <PraisePage from={modelTask} onLeave={() => route.replaceWith('browse')} />
));
