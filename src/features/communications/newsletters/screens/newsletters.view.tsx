import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { PublicationBadge } from '../publication-badge';
import { NewslettersRoute } from './newsletters.route';

export const NewslettersView = routeView(NewslettersRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Newsletters"
    icon="newsletter"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~newsletters.new" variant="primary" icon="plus">
        New Newsletter
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Newsletters"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'newsletter',
        title: 'No newsletters yet',
        description: 'Write to your people: they are notified when you publish.',
      })}
    >
      {(newsletter) => (
        <ListItem
          link={{ to: '~newsletters.show.edit', params: { newsletter_id: newsletter.id } }}
          title={newsletter.summary || `Newsletter #${newsletter.id}`}
          aside={<PublicationBadge newsletter={newsletter} />}
        />
      )}
    </LoadedList>
  </PageLayout>
));
