import { Service } from '@core/services/service';
import { ErrorReports } from '../error-reports/error-reports';
import { FlashMessages } from '../flash/flash-messages';
import { Page } from '../page/page';
import { Native } from '../shell/native';
import { PhoneDialogs } from '../shell/phone-dialogs';
import type { PhoneShell } from '../shell/phone-shell';

const GOOGLE_MAPS_APP = 'comgooglemaps://';
const APPS = ['Google Maps', 'Apple Maps'];

// All maps open in the same browser window.
const MAP_WINDOW = '_target';

/** Opens a place or a route in the phone's navigation app. In a browser, opens Google Maps. */
export class NavigationApps extends Service {
  openInMap(latitude: number | string, longitude: number | string): void {
    const point = [Number(latitude), Number(longitude)] as const;

    this.#open(`https://maps.google.com/?q=${point.join(',')}`, async (shell) => {
      const app = await this.#chooseApp(shell);
      if (app === 'Google Maps')
        await shell.launcher.openUrl(`${GOOGLE_MAPS_APP}?daddr=${point.join(',')}&directionsmode=driving`);
      else if (app) await shell.launcher.navigateTo(...point);
    });
  }

  /** Opens a driving route to the last point, through all others. Write each point as "latitude,longitude". */
  openMultipleInMap(points: readonly string[]): void {
    const destination = points.at(-1);
    if (!destination) return;

    const waypoints = points.length > 1 ? `&waypoints=${points.slice(0, -1).join('%7C')}` : '';
    const address = `https://www.google.com/maps/dir/?api=1&destination=${destination}&travelmode=driving${waypoints}`;

    this.#open(address, async (shell) => {
      const app = this.use(Native).isIOS ? await this.#chooseApp(shell) : 'Google Maps';
      if (!app) return;
      if (app === 'Google Maps') return shell.launcher.openUrl(address);

      // Apple Maps cannot show a route with several stops, so show only the last point.
      const [latitude, longitude] = destination.split(',');
      await shell.launcher.navigateTo(Number(latitude), Number(longitude));
    });
  }

  #open(webAddress: string, openOnPhone: (shell: PhoneShell) => Promise<void>): void {
    const { shell } = this.use(Native);

    if (!shell) {
      this.use(Page).openOutside(webAddress, MAP_WINDOW);
      return;
    }
    openOnPhone(shell).catch((error) => {
      this.use(ErrorReports).error('Error opening a map', error);
      this.use(FlashMessages).error('The maps app did not open. Check that one is installed on this phone.');
    });
  }

  /** Asks the user which app to open. Only an iPhone that has both apps asks. Returns undefined if the user cancels. */
  async #chooseApp({ launcher }: PhoneShell): Promise<string | undefined> {
    if (!this.use(Native).isIOS || !(await launcher.canOpenUrl(GOOGLE_MAPS_APP))) return 'Apple Maps';

    return APPS[await this.use(PhoneDialogs).choose('Choose Navigation App', APPS)];
  }
}
