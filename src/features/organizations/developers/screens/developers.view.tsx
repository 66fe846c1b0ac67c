import { routeView } from '@core/router/route-view';
import { DEVELOPER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { DevelopersRoute } from './developers.route';

export const DevelopersView = routeView(DevelopersRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Developers"
    icon="developer"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~developers.new" variant="primary" icon="plus">
        New Developer
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Developers"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'developer',
        title: 'No developers yet',
        description: 'A developer owns the projects that you work on, as a county or a builder does.',
      })}
    >
      {(developer) => (
        <ListItem
          link={{ to: DEVELOPER, params: { developer_id: developer.id } }}
          title={developer.name}
          subtitle={developer.externalDeveloperId}
          aside={developer.isPrevailingWage && <Badge>Prevailing wage</Badge>}
        />
      )}
    </LoadedList>
  </PageLayout>
));
