// The picture without its colours, as bright as the eye sees it.

varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;

void main() {
    vec4 pixel = texture2D(u_texture, v_texCoord) * v_color;
    gl_FragColor = vec4(vec3(dot(pixel.rgb, vec3(0.299, 0.587, 0.114))), pixel.a);
}
