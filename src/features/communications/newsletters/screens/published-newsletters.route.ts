import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { referenceTo } from '@data/server/reference-to';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { MembershipOptions } from '@session/user/membership-options';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { isWrittenBy } from '../newsletter-place';
import { publicationOf } from '../publication';

class PublishedNewslettersScreen extends filteredScreen(
  namedAsWritten({
    q: filters.search({ label: 'Search', sentAs: 'similar', typingPause: 1000 }),
    selectedOrg: filters.choice({
      label: 'Organization',
      sentAs: 'organization',
      options: (screen) => organizationsOf(screen.use(MembershipOptions)),
    }),
  }),
) {}

/** Returns references to the user's own organizations, and to the branches above them. */
function organizationsOf(memberships: MembershipOptions) {
  const { brokerMemberships, customerMemberships, truckerMemberships } = memberships;

  const ownCompanies = [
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

  return uniqBy([...branches, ...ownCompanies], 'value');
}

export class PublishedNewslettersRoute extends Route {
  override screen = this.screenState(PublishedNewslettersScreen);

  override modelTask = modelTask(this, function* () {
    const { q, selectedOrg, filter } = this.screen;
    const today = this.use(DateTimeFormatter).today(PLATFORM_ZONE);

    const newsletters = yield* this.use(QueryAll).perform('newsletter', {
      filter: { 'is-published': true, ...filter },
      include: 'organization',
      only: (newsletter) =>
        publicationOf(newsletter, today) === 'published' &&
        (!selectedOrg || isWrittenBy(newsletter, selectedOrg)),
    });

    // Search results keep their order, with the most similar text first.
    return q ? newsletters : sortByDescending(newsletters, 'publishedOn');
  });
}
