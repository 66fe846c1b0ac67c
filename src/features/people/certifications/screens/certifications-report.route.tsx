import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addHours } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { CertificationMetadata } from '@records/certifications/certification-metadata';
import { DateInput } from '@ui/dates/date-input';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { CertificationTypePicker } from '../certification-type-picker';

const WITHIN_DAYS = ['7', '30', '60', '90'].map((value) => ({ value, label: `${value} days` }));

export class CertificationsReportScreen extends filteredScreen({
  truckerId: recordFilters.trucker({
    label: 'Trucker',
    as: 'truckerId',
    sentAs: 'by-certifies',
    toServer: (id) => `${id}|Trucker`,
  }),
  status: filters.choice({
    options: (screen) => screen.use(CertificationMetadata).statuses,
    loadedBy: (screen) => screen.use(CertificationMetadata).metadata,
  }),
  certificationType: filters.record({
    model: 'certification-type',
    attribute: 'name',
    label: 'Type',
    as: 'certificationType',
    sentAs: 'certification-type',
    input: (props) => <CertificationTypePicker {...props} />,
  }),
  expiresWithin: filters.choice({
    label: 'Expires within',
    as: 'expiresWithin',
    sentAs: 'expires-within-days',
    options: WITHIN_DAYS,
  }),
  expiresBefore: filters.day({
    label: 'Expires before',
    as: 'expiresBefore',
    sentAs: 'expires-before',
    input: (props) => <DateInput {...props} tense="future" />,
  }),
}) {}

export class CertificationsReportRoute extends Route {
  override screen = this.screenState(CertificationsReportScreen);

  override modelTask = modelTask(this, function* () {
    const certifications = yield* this.use(QueryAll).perform('certification', {
      filter: { broker: this.param('branch_id'), ...this.screen.filter },
      include: 'certification-type,certification-type.broker,certifies',
    });

    const ofTruckers = certifications.filter(({ certifiesModelName }) => certifiesModelName === 'trucker');

    // Starts with those that the branch has to review. A renewal would otherwise stand last, because it expires in a year. Then come
    // those that expired in the last 30 days or expire next.
    const monthAgo = addHours(this.use(Clock).now(), -30 * 24);
    return sortBy(
      ofTruckers,
      ({ status }) => status !== 'submitted',
      ({ expiresAt }) => !expiresAt || expiresAt < monthAgo,
      ({ expiresAt }) => Boolean(expiresAt),
      'expiresAt',
    );
  });
}
