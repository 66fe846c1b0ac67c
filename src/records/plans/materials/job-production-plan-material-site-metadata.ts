import { MetadataService } from '@data/caches/metadata-service';
import type { TicketMaker } from './job-production-plan-material-site';

export class JobProductionPlanMaterialSiteMetadata extends MetadataService {
  readonly modelName = 'job-production-plan-material-site';

  get defaultTicketMakers(): TicketMaker[] {
    return this.textsOf('default-ticket-makers') as TicketMaker[];
  }
}
