import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, string, boolean, json, set } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { fetchMetaAttribute } from '@data/loading/fetch-meta-attribute';
import { record } from '@data/records/record';
import { type Maybe, presence } from '@lib/values/presence';
import { Configuration, type Firm } from '@platform/configuration/configuration';
import type { TeamMemberOption } from '../organizations/organization';

/** A company that has plants and quarries, and supplies the customers of one branch. */
export class MaterialSupplier extends record(
  'material-supplier',
  {
    name: string,
    url: string,
    phoneNumber: string,
    phoneNumberFormatted: string({ readOnly: true }),
    externalMaterialSupplierId: string,
    canDelete: boolean({ readOnly: true }),
    isActive: boolean({ default: true }),
    isControlledByBroker: boolean({ default: false }),
    materialTransactionIntegration: boolean({ default: false }),
    baseMaterialTypesRequiringMixDesign: set<string>(),
    planRequiresSupplierSpecificMaterialTypes: boolean,
    planRequiresSiteSpecificMaterialTypes: boolean,
    ownLogoSvg: json<string>({ key: 'logo-svg' }),

    broker: belongsTo('broker'),
    materialSites: hasMany('material-site', { inverse: 'materialSupplier' }),
  },
  { is: ['organization', 'subject'] },
) {
  get primaryColor(): Maybe<string> {
    return this.broker?.primaryColor;
  }

  /** The logo that was set in the form, which may be blank. Otherwise, the stored logo or else the branch's. */
  get logoSvgValue(): Maybe<string> {
    if (this.ownLogoSvg !== undefined) return this.ownLogoSvg;
    return presence(this.meta.logo_svg) ?? this.broker?.logoSvg;
  }

  set logoSvgValue(svg: Maybe<string>) {
    this.ownLogoSvg = svg;
  }

  override get teamMemberOptions() {
    return fetchMetaAttribute(this, 'team_member_options') as readonly TeamMemberOption[] | undefined;
  }

  get isCorvane(): boolean {
    return this.isSupplierOf('corvane');
  }

  get isEstrant(): boolean {
    return this.isSupplierOf('estrant');
  }

  get isPellmar(): boolean {
    return this.isSupplierOf('pellmar');
  }

  /** Whether this is a certain firm. Three firms have ticket exports of their own. */
  private isSupplierOf(firm: Firm): boolean {
    return !!this.id && this.id === this.use(Configuration).firmSuppliers?.[firm];
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: validates.presence(),
      url: [
        validates.format({
          regex: /^https?:\/\//,
          message: 'must include http:// or https://',
          allowBlank: true,
        }),
        validates.format({ type: 'url', allowBlank: true }),
      ],
      phoneNumber: validates.format({ type: 'phone', allowBlank: true }),
    }));
  }
}
