import { environment } from '@env';

/** Gives a screen the address of the images. */
export class CommonConfigUtils {
  readonly ASSET_URL = environment.ASSET_URL;
}
