import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { NewsletterForm } from '../newsletter-form';
import { authorOf } from '../newsletter-place';
import { NewNewsletterRoute } from './newsletters.route';

export const NewNewsletterView = routeView(NewNewsletterRoute, ({ route }) => (
  <PageLayout title="New Newsletter" icon="newsletter" width="narrow">
    <NewsletterForm
      author={authorOf(route)}
      afterSave={({ id }) => route.transitionTo('~newsletters.show.edit', { params: { newsletter_id: id } })}
    />
  </PageLayout>
));
