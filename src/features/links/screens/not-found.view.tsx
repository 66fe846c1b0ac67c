import { routeView } from '@core/router/route-view';
import { Btn } from '@ui/buttons/btn';
import { CARD_SURFACE } from '@ui/cards/card';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { NotFoundRoute } from './not-found.route';

export const NotFoundView = routeView(NotFoundRoute, ({ route }) => (
  <PageLayout title="Page Not Found" width="narrow">
    <div data-not-found="" className={CARD_SURFACE}>
      <EmptyState
        icon="search"
        title="There is no page at this address"
        description="The link may be incomplete, or the page may have moved."
        action={
          <>
            <Btn onClick={() => route.router.back()}>Go back</Btn>
            <Btn variant="primary" onClick={() => route.transitionTo('now')}>
              Go home
            </Btn>
          </>
        }
      />
    </div>
  </PageLayout>
));
