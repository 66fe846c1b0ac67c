import { MetadataService } from '@data/caches/metadata-service';
import { isObject } from '@lib/values/objects';

/** The recipients that both forms for Corvane exports suggest. */
export class CorvaneInboundMaterialTransactionExportMetadata extends MetadataService {
  readonly modelName = 'corvane-inbound-material-transaction-export';

  get defaultToAddresses(): string[] {
    return this.textsOf('default-to-addresses');
  }
}

/**
 * The locations for the form of Pellmar exports: the firm's own ("qzk"), and those of its vendors. Undefined if the server has no
 * such list.
 */
export class PellmarZerithViewpointTicketExportMetadata extends MetadataService {
  readonly modelName = 'pellmar-zerith-viewpoint-ticket-export';

  get qzkLocations() {
    return this.#locationsOf('qzk-locations');
  }

  get vendorLocations() {
    return this.#locationsOf('vendor-locations');
  }

  get qzkTemplateNames() {
    return this.#templatesOf('qzk-template-names');
  }

  get vendorTemplateNames() {
    return this.#templatesOf('vendor-template-names');
  }

  #locationsOf(key: string) {
    const entries = [this.meta[key]].flat().filter(isObject);
    if (entries.length === 0) return undefined;

    return entries.map((entry) => ({
      id: entry['location-id'] as string | number,
      description: entry.description as string,
    }));
  }

  #templatesOf(key: string) {
    const names = this.textsOf(key);
    if (names.length === 0) return undefined;

    return names.map((name) => ({ name, description: name.replace('qzRAZ', 'RAZ') }));
  }
}
