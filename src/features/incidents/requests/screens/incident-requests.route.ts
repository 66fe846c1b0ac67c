import { isRefusal } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { findRecordOrRedirect } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { organizationOf } from '@features/management/action-items/responsible-organization';
import { dayOf } from '@lib/dates/day';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import { sortByDescending } from '@lib/lists/sort-by';
import { pageTitle } from '@session/layout/title-bar';
import { leadOn } from '@session/navigation/lead-on';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

type Request = RecordOf<'incident-request'>;

const LIST_INCLUDES = [
  'broker',
  'customer',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.accepted-trucker',
  'assignee',
  'created-by',
];

const PAGE_INCLUDES = [
  ...LIST_INCLUDES,
  'file-attachments',
  'file-attachments.created-by',
  'comments',
  'comments.created-by',
  'comments.file-attachments',
  'incident',
];

class IncidentRequestsScreen extends filteredScreen(
  namedAsWritten({
    selectedView: { default: 'pending', isIgnored: true, isStanding: true },
    startAt: filters.dayRange({ label: 'Dates', end: 'endAt' }),
    endAt: filters.day(),
  }),
) {
  get status(): string {
    return this.selectedView === 'approved' ? 'approved' : 'submitted';
  }
}

export class IncidentRequestsRoute extends Route {
  override screen = this.screenState(IncidentRequestsScreen);

  override modelTask = modelTask(this, function* (): Flow<readonly Request[]> {
    const { type, id } = organizationOf(this);

    return yield* this.use(QueryAll).perform('incident-request', {
      filter: { status: this.screen.status, [type]: id },
      include: LIST_INCLUDES,
    });
  });

  /** The requests of the chosen days, from the store. A request disappears as soon as somebody decides on it or it is deleted. */
  get requests(): Request[] {
    const { startAt: firstDay, endAt: lastDay } = this.screen;

    const isOnChosenDays = ({ startAt, timeZoneId }: Request) => {
      const day = startAt ? dayOf(startAt, timeZoneId || this.use(NavHierarchy).timeZoneId) : '';
      return day >= firstDay && (!lastDay || day <= lastDay);
    };
    const listed = (this.modelTask.value ?? []).filter(
      ({ isDestroyed, status }) => !isDestroyed && status === this.screen.status,
    );

    return sortByDescending(listed.filter(isOnChosenDays), ({ startAt }) => startAt?.getTime());
  }
}

export class IncidentRequestRoute extends Route {
  override behaviours = [pageTitle(() => `Request #${this.param('incident_request_id')}`)];

  override modelTask = modelTask(this, function* (): Flow<Request> {
    return yield* findRecordOrRedirect(this, {
      type: 'incident-request',
      id: this.param('incident_request_id'),
      query: { include: PAGE_INCLUDES },
      isLost: isRefusal,
    });
  });
}

/**
 * Serves links that have only the request's id. Members of its branch get the branch's page of the request, and members of its
 * customer get the customer's page.
 */
export class IncidentRequestLinkRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<null> {
    const { isAdmin, membershipOptions } = this.use(SessionUser);
    const id = this.param('incident_request_id');

    const [request] = yield* this.use(Store).query('incident-request', {
      filter: { id },
      include: 'broker,customer',
    });
    yield* membershipOptions.waitFor('broker', 'customer');
    if (!request?.brokerId) return null;

    const params = { branch_id: request.brokerId, incident_request_id: id };
    const isOnlyOfCustomer =
      isMemberOfOrganization(membershipOptions.customerMemberships, request.customerId) &&
      !membershipOptions.isMemberOfBroker(request.brokerId);

    if (isAdmin || (membershipOptions.hasAccessToAnyBroker && !isOnlyOfCustomer)) {
      yield* leadOn(this, `${BRANCH}.incident-requests.show`, { params });
    } else if (membershipOptions.hasAccessToAnyCustomer && request.customerId) {
      yield* leadOn(this, `${CUSTOMER}.incident-requests.show`, {
        params: { ...params, customer_id: request.customerId },
      });
    }

    return null;
  });
}
