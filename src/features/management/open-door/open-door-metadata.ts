import { MetadataService } from '@data/caches/metadata-service';

export class OpenDoorMetadata extends MetadataService {
  readonly modelName = 'open-door-issue';

  /** The two statuses that the client sets itself, and after them the server's. */
  get statuses(): string[] {
    return [...new Set(['editing', 'reported', ...this.textsOf('statuses')])];
  }
}
