import { MetadataService } from '@data/caches/metadata-service';

export class CertificationMetadata extends MetadataService {
  readonly modelName = 'certification';

  get statuses(): string[] {
    return this.textsOf('statuses');
  }
}
