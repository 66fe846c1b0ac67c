import { MetadataService } from '@data/caches/metadata-service';

export class OpenDoorMetadata extends MetadataService {
  readonly modelName = 'open-door-issue';

  /** The two that the client itself sets, and then the server's. */
  get statuses(): string[] {
    return [...new Set(['editing', 'reported', ...this.textsOf('statuses')])];
  }
}
