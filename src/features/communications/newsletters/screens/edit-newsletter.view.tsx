import { useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { NewsletterForm } from '../newsletter-form';
import { PublicationBadge } from '../publication-badge';
import { NewsletterRoute } from './newsletter.route';

export const EditNewsletterView = observer(function EditNewsletterView() {
  const { modelTask } = useRoute(NewsletterRoute);

  return (
    <PageLayout
      title="Edit Newsletter"
      icon="newsletter"
      status={modelTask.value && <PublicationBadge newsletter={modelTask.value} />}
    >
      <Loaded from={modelTask}>
        {(newsletter) => <NewsletterForm key={newsletter.id} newsletter={newsletter} />}
      </Loaded>
    </PageLayout>
  );
});
