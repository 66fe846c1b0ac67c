import { routeView } from '@core/router/route-view';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { JobSitesRoute } from './job-sites.route';

export const JobSitesView = routeView(JobSitesRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Job Sites"
    icon="job-site"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~job-sites.new" variant="primary" icon="plus">
        New Job Site
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Job sites"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'job-site',
        title: 'No active job sites',
        description: 'A job site is a place where you work. Add one to make plans for it.',
      })}
    >
      {(site) => (
        <ListItem
          link={{ to: '~job-sites.show', params: { job_site_id: site.id } }}
          title={site.name}
          subtitle={site.address}
          aside={site.isActive ? site.externalJobNumber : <Badge>Inactive</Badge>}
        />
      )}
    </LoadedList>
  </PageLayout>
));
