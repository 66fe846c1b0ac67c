import { MetadataService } from '@data/caches/metadata-service';

/** The options that users have until the server has listed its own. */
const USUAL_IMPORTANCES = ['low', 'default', 'high', 'high_001'];

/** The statuses and importances that the server allows a rate to have. */
export class RateMetadata extends MetadataService {
  readonly modelName = 'rate';

  get statuses(): string[] {
    return this.textsOf('statuses');
  }

  get importances(): readonly string[] {
    const listed = this.textsOf('importances');
    return listed.length > 0 ? listed : USUAL_IMPORTANCES;
  }
}
