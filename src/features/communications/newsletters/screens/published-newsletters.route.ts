import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { referenceTo } from '@features/management/action-items/responsible-organization';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { uniqBy } from '@lib/lists/uniq';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { MembershipOptions } from '@session/user/membership-options';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

class PublishedNewslettersScreen extends filteredScreen(
  namedAsWritten({
    q: filters.search({ label: 'Search' }),
    selectedOrg: filters.choice({
      label: 'Organization',
      sentAs: 'organization',
      options: (screen) => organizationsOf(screen.use(MembershipOptions)),
    }),
  }),
) {}

/** The user's own organizations and the branches above them, by reference. */
function organizationsOf(memberships: MembershipOptions) {
  const { brokerMemberships, customerMemberships, truckerMemberships } = memberships;

  const own = [
    ...customerMemberships.map((membership) => ({ type: 'customer', membership })),
    ...truckerMemberships.map((membership) => ({ type: 'trucker', membership })),
  ].map(({ type, membership: { organizationId: id, title } }) => ({
    value: referenceTo({ type, id }),
    label: title ?? '',
  }));
  const branches = [...brokerMemberships, ...customerMemberships, ...truckerMemberships].flatMap(
    ({ broker }) =>
      broker
        ? [{ value: referenceTo({ type: 'broker', id: broker.id }), label: broker.companyName ?? '' }]
        : [],
  );

  return uniqBy([...branches, ...own], 'value');
}

export class PublishedNewslettersRoute extends Route {
  override screen = this.screenState(PublishedNewslettersScreen);

  override modelTask = pagedModelTask(this, 'newsletter', () => ({
    filter: {
      'is-published': true,
      'published-on-max': this.use(DateTimeFormatter).today(DEFAULT_TIME_ZONE_ID),
      ...this.screen.filter,
    },
    include: 'organization',
    sort: '-published-on',
  }));
}
