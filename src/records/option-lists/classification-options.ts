import { Service } from '@core/services/service';
import { RecordList, recordLists } from '@data/loading/record-list';

/** Old records still have this trailer class, but new ones cannot choose it. */
const RETIRED_TRAILER = '4_axle_tandem';

export class ClassificationOptions extends Service {
  readonly allTrailers = new RecordList(this, 'trailer-classification', { query: {}, holds: () => true });

  readonly offeredTrailers = this.allTrailers.narrowed(
    ({ abbreviation }) => abbreviation !== RETIRED_TRAILER,
  );

  readonly equipment = new RecordList(this, 'equipment-classification', {
    query: { include: 'parent' },
    holds: () => true,
    orderBy: (classification) => classification.name,
  });

  readonly labor = new RecordList(this, 'labor-classification', {
    query: {},
    holds: () => true,
    orderBy: (classification) => classification.name,
  });

  readonly stakeholders = new RecordList(this, 'stakeholder-classification', {
    query: {},
    holds: () => true,
    orderBy: (classification) => classification.title,
  });

  /** The quality checks of all branches that the user may see. */
  readonly qualityControl = new RecordList(this, 'quality-control-classification', {
    query: { include: 'broker' },
    holds: () => true,
    orderBy: (classification) => classification.name,
  });

  readonly qualityControlOfBranch = recordLists(this, 'quality-control-classification', (broker) => ({
    query: { filter: { broker }, include: 'broker' },
    holds: (classification) => classification.brokerId === broker,
    orderBy: (classification) => classification.name,
  }));

  readonly credentialsOfCustomer = recordLists(this, 'user-credential-classification', (customerId) => ({
    query: { filter: { organization: `Customer|${customerId}` }, include: 'organization' },
    holds: ({ organizationModelName, organizationId }) =>
      organizationModelName === 'customer' && organizationId === customerId,
    orderBy: (classification) => classification.name,
  }));
}
