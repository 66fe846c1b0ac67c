import { MetadataService } from '@data/caches/metadata-service';

/** The ways in which equipment and people get to a job site. */
export class MobilizationMethods extends MetadataService {
  readonly modelName = 'equipment-classification';

  get options(): string[] {
    return this.textsOf('mobilization-methods');
  }
}
