import { routeView } from '@core/router/route-view';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { NotFoundRoute } from './not-found.route';

export const NotFoundView = routeView(NotFoundRoute, ({ route }) => (
  <div data-not-found="" className="mx-auto flex max-w-md flex-col items-center gap-2 px-4 py-24 text-center">
    <span className="mb-2 grid size-12 place-items-center rounded-card border bg-surface text-ink-muted">
      <Icon name="search" size="lg" />
    </span>
    <h1 className="text-xl font-semibold tracking-tight">Page Not Found</h1>
    <p className="text-ink-muted">
      There is no page at this address. The link may be incomplete, or the page may have moved.
    </p>

    <div className="mt-4 flex gap-2">
      <Btn onClick={() => route.router.back()}>Go back</Btn>
      <Btn variant="primary" onClick={() => route.transitionTo('now')}>
        Go home
      </Btn>
    </div>
  </div>
));
