import { routeView } from '@core/router/route-view';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { CertificationRow } from '../certification-row';
import { CertificationsReportRoute } from './certifications-report.route';

export const CertificationsReportView = routeView(CertificationsReportRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Trucker Certifications"
    subtitle="Which certificates truckers hold, and until when"
    icon="certification"
    toolbar={<ListFilters screen={screen} />}
  >
    <LoadedList
      aria-label="Certifications"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'certification',
        title: 'No certifications yet',
        description: 'Truckers add theirs on their own pages.',
      })}
    >
      {(certification) => <CertificationRow certification={certification} namesTrucker />}
    </LoadedList>
  </PageLayout>
));
