/** Marks an image that was not loaded. */
export const HIDDEN_IMAGE = 'data-hidden-image';

/** Images from the page's own origin always load. These are further origins, or 'anywhere'. */
export type ImageSources = readonly string[] | 'anywhere';

export interface ImageOptions {
  /**
   * The origins from which images may load. By default none, because loading an image tells its
   * owner that somebody reads the text.
   */
  imagesFrom?: ImageSources;
}

export function hidesImages(sanitizedHtml: string): boolean {
  return sanitizedHtml.includes(` ${HIDDEN_IMAGE}=""`);
}
