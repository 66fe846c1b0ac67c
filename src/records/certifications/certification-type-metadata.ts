import { MetadataService } from '@data/caches/metadata-service';

export class CertificationTypeMetadata extends MetadataService {
  readonly modelName = 'certification-type';

  get canApplyToTypes(): string[] {
    return this.textsOf('can-apply-to-types');
  }

  get canBeRequirementOfTypes(): string[] {
    return this.textsOf('can-be-requirement-of-types');
  }
}
