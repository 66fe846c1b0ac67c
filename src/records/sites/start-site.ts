import { record } from '@data/records/record';

/** The site where a shift begins: a job site or a material site. */
export class StartSite extends record('start-site', {}, { abstract: true }) {
  get isMaterialSite(): boolean {
    return this.recordSchema.resource === 'material-site';
  }
}
