import { routeView } from '@core/router/route-view';
import { Spinner } from '@ui/loading/spinner';
import { ShortLinkRoute } from './short-link.route';

export const ShortLinkView = routeView(ShortLinkRoute, () => (
  <output className="flex items-center justify-center gap-2 py-24 text-ink-muted">
    <Spinner /> Opening your link…
  </output>
));
