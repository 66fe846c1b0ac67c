import { Camera, CameraDirection, CameraErrorCode, type MediaResult } from '@capacitor/camera';
import type { PhoneShell, PhotoOptions } from '../phone-shell';

const CANCELLATIONS: readonly unknown[] = [
  CameraErrorCode.TakePhotoCancelled,
  CameraErrorCode.ChooseMediaCancelled,
  'User cancelled photos app',
  'No image picked',
];

export function capacitorCamera(): PhoneShell['camera'] {
  return {
    takePhoto: (options) =>
      photosOf(async () => [
        await Camera.takePhoto({ ...translate(options), cameraDirection: CameraDirection.Rear }),
      ]),

    pickPhotos: (options) =>
      photosOf(async () => {
        const chosen = await Camera.chooseFromGallery({
          ...translate(options),
          allowMultipleSelection: true,
        });
        return chosen.results;
      }),
  };
}

function translate({ width, height, ...rest }: PhotoOptions) {
  return { ...rest, targetWidth: width, targetHeight: height };
}

async function photosOf(ask: () => Promise<MediaResult[]>): Promise<Blob[]> {
  try {
    const paths = (await ask()).flatMap(({ webPath }) => webPath ?? []);
    return await Promise.all(paths.map(async (path) => (await fetch(path)).blob()));
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string };
    if (CANCELLATIONS.includes(code) || CANCELLATIONS.includes(message)) return [];
    throw error;
  }
}
