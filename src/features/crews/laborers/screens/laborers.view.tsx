import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useGrowingList } from '@features/crews/resource-pane/use-growing-list';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { SessionUser } from '@session/user/session-user';
import { Avatar } from '@ui/badges/avatar';
import { Badge } from '@ui/badges/badge';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { Facts } from '@ui/text/facts';
import { BusinessUnitLaborers } from '../business-unit-laborers';
import { LaborerHours } from '../laborer-hours';
import { LaborersRoute } from './laborers.route';

const INCLUDES =
  'user,user.user-credentials,labor-classification,craft-class,business-unit-laborers.business-unit';

export const LaborersView = routeView(LaborersRoute, ({ route, screen }) => {
  const navigate = useNavigate();
  const { isManagerOfCustomer } = useService(SessionUser);
  const customerId = route.param('customer_id');

  // The hours include people who have left, because they may have worked this month.
  const everybody = screen.view === 'hours' && screen.isActive === 't' && { 'is-active': undefined };

  const loading = useQueryAll('laborer', {
    filter: { organization: `Customer|${customerId}`, ...screen.filter, ...everybody },
    include: INCLUDES,
  });
  const laborers = sortBy(screen.narrow(loading.value ?? []), 'nickname');
  const { shown, more } = useGrowingList([...groupToMap(laborers, ({ userId }) => userId ?? '')]);

  return (
    <PageLayout
      title="Laborers"
      icon="laborer"
      toolbar={<ListFilters screen={screen} />}
      actions={
        isManagerOfCustomer && (
          <BtnLinkTo to="~laborers.new" variant="primary" icon="plus">
            New Laborer
          </BtnLinkTo>
        )
      }
    >
      <div className="flex flex-wrap items-center justify-between gap-2">
        <BtnGrp
          aria-label="View"
          selected={screen.view}
          onSelect={(view: string) => (screen.view = view)}
          options={[
            { value: '', label: 'People' },
            { value: 'business-units', label: 'Business Units' },
            { value: 'hours', label: 'Hours' },
          ]}
        />
        {isManagerOfCustomer && (
          <MemberPicker
            label="Edit a member as a laborer"
            isLabelHidden
            blankLabel="Edit a member…"
            className="w-full sm:w-56"
            organization={{ type: 'customer', id: customerId }}
            value={null}
            onChange={(id: string) => navigate('~laborers.show.edit', { params: { user_id: id } })}
          />
        )}
      </div>

      <LoadedItems
        from={loading}
        items={laborers}
        empty={emptyOrNoMatches(screen, {
          icon: 'laborer',
          title: 'No laborers yet',
          description: 'A laborer is a member whom you can put on a crew.',
        })}
      >
        {() =>
          screen.view === 'business-units' ? (
            <BusinessUnitLaborers laborers={laborers} />
          ) : screen.view === 'hours' ? (
            <LaborerHours {...{ customerId, laborers }} />
          ) : (
            <>
              <List aria-label="Laborers">
                {shown.map(([userId, records]) => (
                  <ListItem
                    key={userId}
                    link={{ to: '~laborers.show', params: { user_id: userId } }}
                    leading={<Avatar name={records[0].nickname} />}
                    title={records[0].nickname}
                    subtitle={
                      <Facts
                        of={uniq(records.flatMap((each) => [each.classificationName, each.craftClass?.name]))}
                      />
                    }
                    aside={
                      records.some(({ isActive }) => isActive) ? (
                        records[0].externalId
                      ) : (
                        <Badge>Inactive</Badge>
                      )
                    }
                  />
                ))}
              </List>
              {more}
            </>
          )
        }
      </LoadedItems>
    </PageLayout>
  );
});
