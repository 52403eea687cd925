import { environment } from '@env';

/** Gives a screen the base address of images. */
export class CommonConfigUtils {
  readonly ASSET_URL = environment.ASSET_URL;
}
