import { routeView } from '@core/router/route-view';
import { InlinePlanForm } from '@features/plan-editing/quick-form/inline-plan-form';
import { addDays, validDay } from '@lib/dates/day';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { NewPlanRoute } from './new-plan.route';

export const NewPlanView = routeView(NewPlanRoute, ({ route, modelTask, screen }) => {
  const { isTemplate, projectId, selectedJobSiteId } = screen;
  const tomorrow = addDays(route.use(DateTimeFormatter).today(route.use(NavHierarchy).planningTimeZoneId), 1);
  const startOn = validDay(screen.startOn) ?? tomorrow;

  return (
    <PageLayout
      title={isTemplate ? 'New Template' : 'New Plan'}
      // A phone has no breadcrumbs that name the customer.
      subtitle={joinPresent(
        [modelTask.value?.companyName, 'Segments, crew and the other details come next'],
        ' · ',
      )}
      icon="job-production-plan"
      width="narrow"
    >
      <Loaded from={modelTask}>
        {(customer) => (
          <InlinePlanForm
            key={String(isTemplate)}
            customerId={customer.id}
            initial={{
              isTemplate,
              projectId: projectId || null,
              jobSiteId: selectedJobSiteId || null,
              startOn: isTemplate ? null : startOn,
            }}
            afterSave={({ id }) =>
              route.replaceWith('~job-production-plans.show.edit', {
                params: { job_production_plan_id: id },
                // Opens the section that comes next: the plan's segments and shifts.
                query: isTemplate ? {} : { s: 'planning' },
              })
            }
            onCancel={() => route.transitionTo('~job-production-plans')}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
