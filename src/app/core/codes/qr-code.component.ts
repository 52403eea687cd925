/*
 * Draws a text as a QR code in a single SVG path, recomputed when the text changes.
 */
import { Component, computed, input } from '@angular/core';
import { encodeQR } from 'qr';

/** Scanners expect dark on light with a quiet zone of four modules, whatever the theme. */
const QUIET_ZONE = 4;

@Component({
  selector: 'app-qr-code',
  host: { class: 'block w-fit overflow-hidden rounded-lg border border-line', 'data-openreplay-hidden': '' },
  template: `
    <svg
      role="img"
      class="h-auto max-w-full"
      [attr.width]="size()"
      [attr.height]="size()"
      [attr.aria-label]="label()"
      [attr.viewBox]="drawing().viewBox"
    >
      <rect width="100%" height="100%" fill="white" />
      <path fill="black" shape-rendering="crispEdges" [attr.d]="drawing().path" />
    </svg>
  `,
})
export class QrCodeComponent {
  readonly text = input.required<string>();
  readonly label = input.required<string>();
  readonly size = input(250);

  protected readonly drawing = computed(() => {
    // The border is part of the returned rows, so the view box below already includes the quiet
    // zone.
    const modules = encodeQR(this.text(), 'raw', { ecc: 'medium', border: QUIET_ZONE });
    // Each dark module becomes a unit square: the first one, behind four light rows and columns,
    // gives "M4 4h1v1h-1z". The view box counts modules, so `size` only scales the drawing.
    const darkModules = modules.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')));
    return { viewBox: `0 0 ${modules.length} ${modules.length}`, path: darkModules.join('') };
  });
}
