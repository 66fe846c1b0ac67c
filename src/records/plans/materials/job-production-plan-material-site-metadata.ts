import { MetadataService } from '@data/caches/metadata-service';

export class JobProductionPlanMaterialSiteMetadata extends MetadataService {
  readonly modelName = 'job-production-plan-material-site';

  get defaultTicketMakers(): string[] {
    return this.textsOf('default-ticket-makers');
  }
}
