import { MetadataService } from '@data/caches/metadata-service';
import { dasherize } from '@lib/text/casing';

/** The types that users can choose until the server has listed its own. */
const USUAL_TYPES = ['Administrative', 'Efficiency', 'Production', 'Safety'];

type ListsByType = Readonly<Partial<Record<string, readonly string[]>>>;

/** The kinds, natures, severities and statuses that the server allows incidents to have. */
export class IncidentMetadata extends MetadataService {
  readonly modelName = 'incident';

  /** The kinds for each record type, such as "production-incident". */
  get kindsByType(): ListsByType {
    return (this.meta['kinds-by-type'] ?? {}) as ListsByType;
  }

  get naturesByType(): ListsByType {
    return (this.meta['natures-by-type'] ?? {}) as ListsByType;
  }

  get severities(): string[] {
    return this.textsOf('severities');
  }

  get statuses(): string[] {
    return this.textsOf('statuses');
  }

  /** The types of incident that users can report. */
  get incidentTypes(): string[] {
    const listed = this.textsOf('incident-types');
    return (listed.length > 0 ? listed : USUAL_TYPES).map(
      (word) => `${dasherize(word.toLowerCase())}-incident`,
    );
  }
}
