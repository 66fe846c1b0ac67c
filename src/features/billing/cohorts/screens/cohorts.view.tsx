import { routeView } from '@core/router/route-view';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { type Cohort, cohortName, memberLabels } from '../cohort';
import { CohortsRoute } from './cohorts.route';

export const CohortsView = routeView(CohortsRoute, ({ modelTask }) => (
  <PageLayout
    title="Units Billed Together"
    subtitle="Work that is billed by one unit of a group is billed by the others too"
    icon="layers"
    actions={
      <BtnLinkTo to="~service-type-unit-of-measure-cohorts.new" variant="primary" icon="plus">
        New Group
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Groups of units"
      from={modelTask}
      empty={{
        icon: 'layers',
        title: 'No groups yet',
        description: 'Group the units that belong on one bill, such as a ton and its fuel surcharge.',
      }}
    >
      {(cohort) => <CohortItem cohort={cohort} />}
    </LoadedList>
  </PageLayout>
));

const CohortItem = observer(function CohortItem({ cohort }: { cohort: Cohort }) {
  return (
    <ListItem
      link={{ to: '~service-type-unit-of-measure-cohorts.show', params: { cohort_id: cohort.id } }}
      title={cohortName(cohort)}
      subtitle={memberLabels(cohort)}
      aside={!cohort.isActive && <Badge>Inactive</Badge>}
    />
  );
});
