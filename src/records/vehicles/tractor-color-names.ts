import { MetadataService } from '@data/caches/metadata-service';

export class TractorColorNames extends MetadataService {
  readonly modelName = 'tractor';

  get names(): string[] {
    return this.textsOf('color-names');
  }
}
