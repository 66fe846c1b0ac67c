import { cached } from '@core/reactive/cached';
import { Service } from '@core/services/service';
import { Masking } from '@data/masking/masking';
import FALLBACK_LOGO from '@platform/page/fallback-logo.svg?raw';
import { NavHierarchy, type OrganizationInView } from '../navigation/nav-hierarchy';
import { SessionUser } from '../user/session-user';
import { themeColors, type ThemeColors } from './theme-colors';

/** The colours and the logo of the organization in view. */
export class Theme extends Service {
  /** The user's own choice. */
  get isDarkMode(): boolean {
    return this.use(SessionUser).isDarkMode;
  }

  get organizationContext(): OrganizationInView | null {
    const nav = this.use(NavHierarchy);
    const inView = nav.customer ?? nav.truckerCustomer ?? nav.trucker ?? nav.materialSupplier ?? nav.branch;

    return inView ?? nav.membershipOrganization ?? nav.membershipBranch;
  }

  /** Until an organization within the branch has loaded, the branch's logo would show only for a moment. */
  private get isOrganizationLoading(): boolean {
    const nav = this.use(NavHierarchy);

    return (
      (!!nav.customerId && !nav.customer) ||
      (!!nav.truckerId && !nav.trucker) ||
      (!!nav.materialSupplierId && !nav.materialSupplier)
    );
  }

  @cached get colors(): ThemeColors {
    return themeColors(this.organizationContext?.primaryColor, this.isDarkMode);
  }

  /** The logo as Base64, for the `src` of an image. Scripts in an organization's SVG cannot run there. */
  @cached get logoSvg(): string {
    const organization =
      this.use(Masking).isOn || this.isOrganizationLoading ? null : this.organizationContext;
    const bytes = new TextEncoder().encode(
      organization?.logoSvg || organization?.logoSvgValue || FALLBACK_LOGO,
    );

    return btoa(Array.from(bytes, (byte) => String.fromCodePoint(byte)).join(''));
  }
}
