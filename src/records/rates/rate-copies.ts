import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { isEmptyObject } from '@lib/values/objects';
import { isPresent } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { organizationName } from '../organizations/organization-name';
import type { RateAgreementCopier } from './rate-agreement-copier';

/** Gives up after half an hour. Otherwise, a copy that the server never finishes would be asked for as long as the client is open. */
const FOLLOW = { every: 10_000, mostPasses: 180, startsAtOnce: true };

const isWaiting = ({ processedAt }: RateAgreementCopier) => !processedAt;
const hasFailed = ({ workErrors }: RateAgreementCopier) =>
  isPresent(workErrors) && !isEmptyObject(workErrors);

/** Follows the copies of rate agreements that the server makes after it has accepted the request. */
export class RateCopies extends Service {
  /** Tells the user which organizations got no rates, also if the user has left the page by then. */
  readonly followTask = task(this, function* (copiers: readonly RateAgreementCopier[]): Flow {
    const until = () => !copiers.some(isWaiting);
    const polling = poll(this, { ...FOLLOW, until }, () =>
      this.use(QueryAll).byIds(
        'rate-agreement-copier',
        copiers.filter(isWaiting).map(({ id }) => id),
      ),
    );
    yield* orIfRefused(polling, undefined);

    for (const copier of copiers.filter(hasFailed)) {
      const organization = yield* copier.load('targetOrganization');
      const name = organization && organizationName(organization);
      this.use(FlashMessages).warnOfEach('The rates could not be copied to:', name ?? 'an organization');
    }
  });
}
