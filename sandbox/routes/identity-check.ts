/** What the person in front of the stand-in camera can do. */
const pictures = { clear: 'Take a clear picture', dark: 'Take a dark picture', other: 'Show someone else’s face' };

/**
 * Goes inside a double-quoted style attribute, so it must hold no double quotes itself: a font
 * name quoted that way would end the attribute early.
 */
const style = `font:700 15px system-ui;padding:12px 16px;border-radius:6px;border:1px solid #768987;background:#fff;color:#0b2321`;
/**
 * The same markup serves the vendor page and the camera element. Each button carries its key from
 * pictures in data-picture, which both click handlers read back as dataset.picture: a click on
 * “Take a dark picture” posts picture 'dark' from the page, or becomes image 'dark' in the
 * imagesComputed event. Join with an empty string keeps commas from showing between the buttons.
 * The markup has double quotes, so captureScript inserts it through JSON.stringify, which turns it
 * into a valid string literal there.
 */
const buttons = Object.entries(pictures)
  .map(([picture, label]) => `<button type="button" data-picture="${picture}" style="${style}">${label}</button>`)
  .join('');

/** The page of the vendor that checks people outside the application. */
export const identityCheckPage = (token = ''): string => `<!doctype html>
<html lang="en">
  <head><title>Identity check</title><meta name="viewport" content="width=device-width" /></head>
  <body style="font: 15px system-ui; margin: 24px; display: grid; gap: 16px; max-width: 360px; color: #0b2321">
    <h1 style="font-size: 22px; margin: 0">Identity check</h1>
    <p style="margin: 0">Hold your document beside your face.</p>
    ${buttons}
    <p role="alert"></p>
    <script>
      const showMessage = (text) => (document.querySelector('[role=alert]').textContent = text);
      for (const button of document.querySelectorAll('button'))
        button.onclick = async () => {
          const body = JSON.stringify({ token: '${token.replace(/[^\w-]/g, '')}', picture: button.dataset.picture });
          const response = await fetch('/files/identity-check', { method: 'POST', body });
          const { message } = await response.json();
          showMessage(message || 'You are verified. You can close this page.');
        };
    </script>
  </body>
</html>`;

/** Replaces the vendor's camera with an element that raises the same event. */
export const captureScript = `
customElements.define('smart-camera-web', class extends HTMLElement {
  connectedCallback() {
    this.style.cssText = 'display:grid;gap:12px';
    this.innerHTML = '<p style="margin:0;aspect-ratio:4/3;border-radius:12px;background:#0b2321;color:#fff;display:grid;place-items:center">Camera</p>' + ${JSON.stringify(buttons)};
    this.onclick = ({ target }) => {
      if (!target.dataset.picture) return;
      const images = [{ image: target.dataset.picture, image_type_id: 2 }];
      if (this.hasAttribute('capture-id')) images.push({ image: 'document', image_type_id: 3 });
      const detail = { images, partner_params: { job_id: crypto.randomUUID(), job_type: 1 } };
      this.dispatchEvent(new CustomEvent('imagesComputed', { detail }));
    };
  }
});`;
