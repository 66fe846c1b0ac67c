import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';
import { referenceTo } from '@data/server/reference-to';

export class CultureValueOptions extends Service {
  /** The culture values of an organization. The key is a reference such as "Customer|1". */
  readonly forOrganization = recordLists(this, 'culture-value', (organization) => ({
    query: { filter: { organization }, include: 'organization' },
    holds: (value) =>
      referenceTo({ type: value.organizationModelName, id: value.organizationId }) === organization,
    // Padded with zeros, because the list sorts by text.
    orderBy: (value) => String(value.sequenceIndex ?? 0).padStart(4, '0'),
  }));
}
