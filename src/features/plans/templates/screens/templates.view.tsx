import { routeView } from '@core/router/route-view';
import { NewPlanBtn } from '@features/plans/navigation/new-plan-btn';
import { planLink } from '@features/plans/navigation/plan-link';
import { planOwnerOf } from '@features/plans/navigation/plan-owner';
import { joinPresent } from '@lib/text/join';
import { CUSTOMER } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { describeDayRange } from '@ui/dates/day-range';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { TemplatesRoute } from './templates.route';

export const TemplatesView = routeView(TemplatesRoute, ({ route, screen, modelTask }) => {
  const isBranch = planOwnerOf(route.params).organizationModelName === 'broker';

  return (
    <PageLayout
      title="Plan Templates"
      subtitle="Plans to begin a new one from"
      icon="layers"
      toolbar={<ListFilters screen={screen} />}
      actions={<NewPlanBtn isTemplate />}
    >
      <LoadedList
        aria-label="Templates"
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'layers',
          title: 'No templates yet',
          description: 'A template is a plan without a day, kept to be copied whenever that work comes up.',
        })}
      >
        {(template) => (
          <ListItem
            link={planLink(template)}
            title={template.label}
            subtitle={joinPresent([isBranch ? template.customer?.companyName : '', template.summary], ' · ')}
            aside={describeDayRange({
              startOn: template.templateStartOnMin,
              endOn: template.templateStartOnMax,
            })}
            actions={
              <BtnLinkTo
                to={`${CUSTOMER}.job-production-plans.duplicate`}
                params={{ customer_id: template.customerId ?? '' }}
                query={{ 'selected-template-id': template.id }}
                size="sm"
                icon="copy"
              >
                Use
              </BtnLinkTo>
            }
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
