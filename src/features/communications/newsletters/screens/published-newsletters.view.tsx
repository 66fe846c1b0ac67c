import { routeView } from '@core/router/route-view';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { PublishedNewslettersRoute } from './published-newsletters.route';

export const PublishedNewslettersView = routeView(PublishedNewslettersRoute, ({ screen, modelTask }) => {
  const formatWhen = useFormatWhen();

  return (
    <PageLayout
      title="Newsletters"
      subtitle="News from the companies that you work with"
      icon="newsletter"
      width="narrow"
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedList
        aria-label="Newsletters"
        from={modelTask}
        empty={emptyOrNoMatches(screen, { icon: 'newsletter', title: 'No newsletters yet' })}
      >
        {(newsletter) => (
          <ListItem
            link={{ to: 'browse.newsletters.show', params: { newsletter_id: newsletter.id } }}
            title={newsletter.summary || `Newsletter #${newsletter.id}`}
            subtitle={newsletter.organization?.companyName}
            aside={formatWhen(newsletter.publishedOn)}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
