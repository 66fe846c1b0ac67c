import { Service } from '@core/services/service';
import { ErrorReports } from '../error-reports/error-reports';
import { FlashMessages } from '../flash/flash-messages';
import { UnsavedWork } from '../page/unsaved-work';
import { Native } from './native';
import { PhoneDialogs } from './phone-dialogs';
import type { PhotoOptions } from './phone-shell';

const SOURCES = ['From Photos', 'Take Picture'];
const RESIZED = { width: 2500, height: 2500 };

export interface PhotoChoice {
  shouldResize?: boolean;
  /** A setting of the signed-in user. Support turns it on to investigate a problem. */
  isVerboseLoggingEnabled?: boolean;
}

/** Lets the user take or choose photos in the phone shell, where a file input cannot open the camera. */
export class PhotoChooser extends Service {
  /** Asks where to take the photos from, and returns them. Returns none if the user cancels, or if it fails. */
  async choose({ shouldResize, isVerboseLoggingEnabled }: PhotoChoice = {}): Promise<File[]> {
    const { shell } = this.use(Native);
    if (!shell) return [];

    const reports = this.use(ErrorReports);
    // The camera hides the page. Count this as unsaved work, so that the page does not reload meanwhile.
    const endUnsavedWork = this.use(UnsavedWork).add();
    try {
      const source = await this.#askForSource();
      if (!source) return [];
      if (shouldResize) this.#record('Config set to resize image.');

      const options: PhotoOptions = { quality: 70, correctOrientation: true, ...(shouldResize && RESIZED) };
      const photos = await shell.camera[source === 'camera' ? 'takePhoto' : 'pickPhotos'](options);
      if (isVerboseLoggingEnabled) {
        reports.info(`${source} image obtained from native: `, { sizes: photos.map(({ size }) => size) });
      }

      return photos.map((photo, position) => {
        const name = source === 'camera' ? 'image.jpg' : `image-${position}.jpg`;
        return new File([photo], name, { type: 'image/jpeg' });
      });
    } catch (error) {
      reports.error('Error getting image: ', error);
      this.use(FlashMessages).error('No photo was added. Check that the app may use your camera and photos.');
      return [];
    } finally {
      endUnsavedWork();
    }
  }

  async #askForSource(): Promise<'camera' | 'gallery' | null> {
    this.#record('Displaying action sheet to choose photo source.');
    const source = SOURCES[await this.use(PhoneDialogs).choose('Photo', SOURCES)];
    if (!source) return null;
    const isCamera = source === 'Take Picture';

    this.#record(isCamera ? 'User chose to take a picture' : 'User chose to pick a photo from gallery');
    return isCamera ? 'camera' : 'gallery';
  }

  #record(log: string): void {
    this.use(ErrorReports).captureEvent({ action: 'attach-file', component: 'native-file-chooser', log });
  }
}
