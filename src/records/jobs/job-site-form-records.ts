import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';

export class JobSiteFormBroker extends lightCopy('job-site.form', 'broker') {}

export class JobSiteFormMaterialSupplier extends lightCopy('job-site.form', 'material-supplier', [
  'broker',
]) {}

export class JobSiteFormMaterialSite extends lightCopy('job-site.form', 'material-site', [
  'name',
  'address',
  'addressLatitude',
  'addressLongitude',
  'operatingStatus',
  'materialSupplier',
]) {
  get isActive(): boolean {
    return this.operatingStatus === 'active';
  }

  get broker(): JobSiteFormBroker | undefined {
    const store = this.use(Store);
    const supplier = store.peek('job-site.form.material-supplier', this.materialSupplierId);

    return store.peek('job-site.form.broker', supplier?.brokerId);
  }
}
