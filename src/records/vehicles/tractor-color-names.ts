import { MetadataService } from '@data/caches/metadata-service';

export class TractorColorNames extends MetadataService {
  readonly modelName = 'tractor';
  protected override readonly query = { page: { limit: 1 } };

  get names(): string[] {
    return this.textsOf('color-names');
  }
}
